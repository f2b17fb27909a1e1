using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// An item of a level that can be selected, moved, turned and removed: an object, a lake, a patch of mud and so on. Refers to
/// its entry in one of the level's lists.
/// </summary>
public sealed record LevelItem(IList List, object Entry)
{
    /// <summary>
    /// Lists all items that can be selected. The water sections of rivers are left out, because a river is selected as a
    /// whole.
    /// </summary>
    public static IEnumerable<LevelItem> In(LevelFile level) =>
        level
            .Places.Select(place => new LevelItem(level.Places, place))
            .Concat(
                level
                    .Waters.Where(static water => water.Kind != "river")
                    .Select(water => new LevelItem(level.Waters, water))
            )
            .Concat(level.Muds.Select(mud => new LevelItem(level.Muds, mud)))
            .Concat(level.Rivers.Select(river => new LevelItem(level.Rivers, river)));

    public Vector3 Position =>
        Entry switch
        {
            LevelPlace place => place.Position,
            LevelVolume volume => volume.Position,
            LevelRiver river => river.Points[river.Points.Count / 2].Position,
            _ => default,
        };

    /// <summary>Radius in metres of a circle around the item, which is used to mark it and to find the one under the mouse.</summary>
    public float Radius =>
        Entry switch
        {
            LevelPlace place => ThingCatalogue.RadiusOf(place.Path) * place.Scale,
            LevelVolume volume => MathF.Max(volume.Size.X, volume.Size.Z) / 2,
            LevelRiver river => river.Points[river.Points.Count / 2].Width / 2,
            _ => 0,
        };

    /// <summary>Distance in metres from the eye, along a ray, to the item; null if the ray misses it.</summary>
    public float? DistanceOn(Vector3 eye, Vector3 way)
    {
        if (Entry is LevelRiver river)
            return river
                .Points.Select(point => Passing(eye, way, point.Position, point.Width / 2))
                .FirstOrDefault(static far => far is not null);
        Vector3 middle = Position;
        float reach = Radius;
        if (Entry is LevelPlace place)
        {
            Bounds size = ThingCatalogue.SizeOf(place.Path);
            middle.Y += size.Centre.Y * place.Scale;
            reach = MathF.Max(reach * 0.8f, size.Size.Y * place.Scale / 2);
        }
        return Passing(eye, way, middle, reach);
    }

    static float? Passing(Vector3 eye, Vector3 way, Vector3 middle, float reach)
    {
        float far = Vector3.Dot(middle - eye, way);
        return far > 0 && Vector3.Distance(eye + way * far, middle) < reach ? far : null;
    }

    /// <summary>Returns a copy of the item at another position, turned by some degrees. Rivers can't be moved.</summary>
    public LevelItem With(Vector3 position, float turned = 0)
    {
        object changed = Entry switch
        {
            LevelPlace place => place with
            {
                Position = position,
                Heading = (place.Heading + turned + 360) % 360,
            },
            LevelVolume volume => volume with
            {
                Position = position,
                Heading = (volume.Heading + turned + 360) % 360,
            },
            _ => Entry,
        };
        return new LevelItem(List, changed);
    }

    /// <summary>Replaces the item in the level's list with a changed version, and returns that version.</summary>
    public LevelItem Become(LevelItem other)
    {
        int index = List.IndexOf(Entry);
        if (index >= 0)
            List[index] = other.Entry;
        return other;
    }

    public void RemoveFrom(LevelFile level)
    {
        List.Remove(Entry);
        if (Entry is LevelRiver)
            level.FillRivers();
    }
}
