namespace Vostrane.Game;

/// <summary>
/// The people of one kind who watch races. They are drawn together like trees; those in a vehicle's way become objects of
/// their own, which jump aside, until they are back at their places.
/// </summary>
public sealed class Onlookers : Component
{
    GameObject model = null!;
    ScatterPiece[] places = [];
    LevelFile land = null!;
    float reach;

    /// <summary>People who have left their places, by the number of the place.</summary>
    readonly Dictionary<int, Bystanders> moving = [];

    /// <summary>Lets the pieces of a kind jump aside if they are people.</summary>
    /// <param name="holder">The object that draws them.</param>
    public static void Teach(GameObject holder, GameObject model, ScatterKind kind, LevelFile land)
    {
        if (Bystanders.ReachOf(model) is not { } reach)
            return;
        Onlookers made = holder.Add<Onlookers>();
        (made.model, made.places, made.land, made.reach) = (model, kind.Pieces, land, reach);
    }

    protected override void OnFrame()
    {
        VehicleInfo? vehicle = PlayerVehicle.Current;
        for (int i = 0; i < places.Length; i++)
        {
            bool isInWay =
                vehicle != null
                && Bystanders.Clear(vehicle, places[i].Position, reach, default) != default;
            if (!moving.TryGetValue(i, out Bystanders? people))
            {
                if (isInWay)
                    Free(i);
            }
            else if (!isInWay && people.IsHome)
            {
                Show(i, true);
                GameObject.Destroy(people.Object);
                moving.Remove(i);
            }
        }
    }

    void Free(int number)
    {
        ScatterPiece place = places[number];
        GameObject made = model.Copy(place.Position, Angles.ToRotation(0, place.Heading, 0));
        made.LocalScale = new Vector3(place.Scale);
        moving[number] = Bystanders.Teach(made, land)!;
        Show(number, false);
    }

    void Show(int number, bool shown)
    {
        foreach (Scatter look in Object.GetAllInChildren<Scatter>())
            look.SetShown(number, shown);
    }
}
