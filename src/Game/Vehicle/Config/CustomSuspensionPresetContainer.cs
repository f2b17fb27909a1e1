namespace Vostrane.Game;

/// <summary>The player's own suspension builds for one vehicle model.</summary>
[Serializable]
public class CustomSuspensionPresetContainer
{
    public List<SuspensionPrebuilt>? customSuspensions;
}
