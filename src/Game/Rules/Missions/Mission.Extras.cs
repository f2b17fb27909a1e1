using System.Collections;

namespace Vostrane.Game;

/// <summary>Shows and hides the objects that are in the level only while the mission is driven, or only while it isn't.</summary>
public partial class Mission
{
    public GameObject? AdditionalObject;
    public GameObject? SecondaryAdditionalObject;
    public GameObject? DisableObject;

    /// <summary>
    /// Object that is in the level only while the mission runs: at each start it is made anew as a copy of
    /// ResettableObjectPrefab.
    /// </summary>
    private protected GameObject? ResettableObject { get; private set; }
    public GameObject? ResettableObjectPrefab;

    /// <summary>Whether the mission takes place by night, even if the player drives by day.</summary>
    internal bool IsByNight { get; set; }

    /// <summary>
    /// Whether it ends a story by night. Fireworks follow its finish, and the night lasts until another mission begins.
    /// </summary>
    internal virtual bool IsLastShow => false;

    /// <summary>
    /// Whether the mission's objects are in the level: from its start until the player has closed its result.
    /// </summary>
    bool hasExtras;

    private protected virtual void ToggleAdditionals(bool state)
    {
        hasExtras = state;
        Toggle(AdditionalObject, state);
        Toggle(SecondaryAdditionalObject, state);
        if (DisableObject != null)
            DisableObject!.Active = !state;
        if (state)
            StartRoutine(ResetResettableObject());
        else
            GameObject.Destroy(ResettableObject);
    }

    void Toggle(GameObject? extra, bool state)
    {
        if (extra == null)
            return;
        extra!.Active = state;
    }

    IEnumerator ResetResettableObject()
    {
        GameObject.Destroy(ResettableObject);
        yield return Wait.PhysicsStep;
        if (ResettableObjectPrefab == null || ResettableObject != null)
            yield break;
        ResettableObject = ResettableObjectPrefab!.Copy();
        ResettableObject.Active = true;
    }
}
