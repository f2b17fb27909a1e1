/*
 * Hides the texts below its object and brings them back after a random wait, so that several of
 * these components spread the work over time. Populate must run before DisableAll, because it
 * records which texts were visible. Reveal starts on the first frame and restores those states.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Brings the texts below it in one after another, so that not all are made in one frame.</summary>
public class ChildTextStaggerer : Component
{
    Text[] uiTexts = [];
    WorldText[] meshTexts = [];
    bool[] uiStates = [];
    bool[] meshStates = [];

    public void Populate()
    {
        uiTexts = [.. Object.GetAllInChildren<Text>(true)];
        meshTexts = [.. Object.GetAllInChildren<WorldText>(true)];
        uiStates = [.. uiTexts.Select(static t => t.Enabled && t.Object.Active)];
        meshStates = [.. meshTexts.Select(static t => t.Enabled && t.Object.Active)];
    }

    public void DisableAll()
    {
        foreach (Text text in uiTexts)
            text.Object.Active = false;
        foreach (WorldText text in meshTexts)
            text.Object.Active = false;
    }

    protected override void OnFirstFrame() => StartRoutine(Reveal());

    IEnumerator Reveal()
    {
        // Each component draws its own wait of up to two seconds, but its texts all return in the
        // same frame.
        yield return Wait.Seconds(Chance.Effects.Range(0f, 2f));
        SetDefaultState();
    }

    void SetDefaultState()
    {
        // States belong to texts by index, so a list is restored only if both lengths match.
        bool ui = uiTexts.Length == uiStates.Length;
        bool mesh = meshTexts.Length == meshStates.Length;
        for (int i = 0; ui && i < uiTexts.Length; i++)
            uiTexts[i].Object.Active = uiStates[i];
        for (int i = 0; mesh && i < meshTexts.Length; i++)
            meshTexts[i].Object.Active = meshStates[i];
        if (!ui && !mesh)
            Log.Error("Can't set states");
    }
}
