using System.Text;

namespace Vostrane.Engine;

/// <summary>A file of content/ taken as it is: its bytes, or its text.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    public byte[] Bytes { get; } = bytes;

    public string Text => Encoding.UTF8.GetString(Bytes);
}
