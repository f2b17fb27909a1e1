namespace Vostrane.Game;

/// <summary>The suspension set-ups that the player has saved for one vehicle model.</summary>
[Serializable]
public class CustomSuspensionPresetContainer
{
    public List<SuspensionPrebuilt>? customSuspensions;
}
