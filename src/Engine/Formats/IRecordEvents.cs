namespace Vostrane.Engine;

/// <summary>A record that puts itself in order before it is written and after it has been read.</summary>
public interface IRecordEvents
{
    void OnSerializing();
    void OnDeserialized();
}
