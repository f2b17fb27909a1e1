namespace Vostrane.Engine;

/// <summary>
/// For objects that must do something when they are saved or loaded: called before the object is written to a file, and after
/// it has been read.
/// </summary>
public interface IRecordEvents
{
    void OnSerializing();
    void OnDeserialized();
}
