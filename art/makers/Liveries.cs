using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Makers;

/// <summary>Lays pictures from the wrap editor's catalogue on builds that the game brings along. White leaves a picture as it was drawn.</summary>
static class Liveries
{
    /// <summary>On both sides, so many metres above the doors' middle and ahead of it.</summary>
    public static WrapLayerInfo Side(
        string name,
        float up,
        float size,
        float ahead = 0.05f,
        string colour = "ffffff",
        bool isFlipped = false
    )
    {
        WrapLayerInfo made = Find(name, size, colour);
        (made.mirror, made.flip) = (true, isFlipped);
        made.localPosition = new(-1, 0.25f + up, ahead);
        made.localRotation = new(Angles.ToRotation(0, 90, 0));
        return made;
    }

    /// <summary>A line of text on both sides.</summary>
    public static WrapLayerInfo Words(
        string text,
        string font,
        float up,
        float size,
        float ahead = 0.05f,
        string colour = "ffffff"
    )
    {
        WrapLayerInfo made = Side(font, up, size, ahead, colour);
        (made.text, made.mirrorFlip) = (text, true);
        return made;
    }

    static WrapLayerInfo Find(string name, float size, string colour)
    {
        WrapResourcePathContainer all = WrapResourcePathContainer.All;
        int category = Array.FindIndex(
            all.spritePathGroups,
            group => group.spritePaths.Contains(name)
        );
        WrapLayerInfo made =
            category >= 0
                ? new(category, all.spritePathGroups[category].spritePaths.IndexOf(name))
                : new(WrapLayerInfo.TextCategory, all.fontSpritePaths.spritePaths.IndexOf(name));
        made.localScale = new(size, size, 1);
        made.color = new(Color.Parse(colour));
        return made;
    }
}
