namespace Vostrane.Game;

/// <summary>The catalogue of engine modifications.</summary>
public class EngineModContainer : Asset
{
    public List<EngineMod> MasterModList = [];
}
