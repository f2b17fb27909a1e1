namespace Vostrane.Engine;

/// <summary>Callbacks for a record before it is written and after it has been read.</summary>
public interface IRecordEvents
{
    void OnSerializing();
    void OnDeserialized();
}
