using System.Text;

namespace Vostrane.Engine;

/// <summary>A file from the content folder without any processing: its bytes, or its text.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    public byte[] Bytes { get; } = bytes;

    public string Text => Encoding.UTF8.GetString(Bytes);
}
