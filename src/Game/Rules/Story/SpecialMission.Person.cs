namespace Vostrane.Game;

/// <summary>The character who offers a special mission, and who waits beside its marker as long as it is offered.</summary>
public sealed partial class SpecialMission
{
    /// <summary>Position and heading of the character who offers the mission; null if the level has no place for one.</summary>
    (Vector3 Position, float Heading)? personPlace;
    GameObject? person;

    /// <summary>
    /// Number of models of each character, in different poses: he stands there in another one for the next mission. The first model
    /// has the character's name, the others also a number.
    /// </summary>
    const int Poses = 3;

    /// <summary>The character's position; null if the level has no place for one.</summary>
    internal Vector3? Speaker => personPlace?.Position;

    /// <summary>
    /// Reads a place on the ground and the heading of somebody or something that stands there; false if the line isn't valid.
    /// </summary>
    static bool TryStand(
        LevelFile? level,
        string[] parts,
        ref (Vector3 Position, float Heading)? place
    )
    {
        if (
            parts.Length != 4
            || !TextSection.TryNumber(parts[1], out float x)
            || !TextSection.TryNumber(parts[2], out float z)
            || !TextSection.TryNumber(parts[3], out float heading)
        )
            return false;
        place = (new Vector3(x, level?.HeightAt(x, z) ?? 0, z), heading);
        return true;
    }

    /// <summary>
    /// Shows the character at the marker. The model is loaded only now, as most of a story's missions are not on offer.
    /// </summary>
    void ShowPerson()
    {
        if (person != null || personPlace is not { } place)
            return;
        int pose = (thisSpecialMissionId + 1) / 2 % Poses;
        person = ModelTemplates
            .LoadOrStandIn("Props/" + who + (pose > 0 ? $"{pose}" : ""))
            .Copy(place.Position, Angles.ToRotation(0, place.Heading, 0));
        person.Name = who;
        person.SetParent(Object.Parent, true);
        if (LevelInfo.Current.Living()?.File is { } level)
            Bystanders.Teach(person, level)?.Watch();
    }
}
