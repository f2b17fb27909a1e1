namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>The sign that missions hang above what has to be reached next.</summary>
    public GameObject ObjectiveMarkerPrefab => MissionLooks.ObjectiveMarker;
}
