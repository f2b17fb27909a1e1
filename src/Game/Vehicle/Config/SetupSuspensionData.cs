namespace Vostrane.Game;

/// <summary>The axles of a stock vehicle, the front one first.</summary>
[Serializable]
public class SetupSuspensionData
{
    public List<SetupAxleData> AxleDatas = [new("Front"), new("Rear")];
}
