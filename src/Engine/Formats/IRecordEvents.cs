namespace Vostrane.Engine;

/// <summary>Callbacks for a stored object: before it is written to a file, and after it has been read.</summary>
public interface IRecordEvents
{
    void OnSerializing();
    void OnDeserialized();
}
