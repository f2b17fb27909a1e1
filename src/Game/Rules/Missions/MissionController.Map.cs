namespace Vostrane.Game;

/// <summary>The missions' symbols on maps: where missions start, or the route of the running one.</summary>
public partial class MissionController
{
    static readonly Color ofChecks = new(1, 0.72f, 0.2f);
    static readonly Color ofStory = new(0.83f, 0.55f, 1);
    static readonly Color ofList = new(0.93f, 0.95f, 1);
    static readonly Color ofEnd = new(0.4f, 0.9f, 0.5f);

    public void AddSigns(List<MapSign> signs)
    {
        if (restrictMissionStarts)
        {
            if (activatedMission is { Kind.HasWay: true } run && run != null)
                run.AddWay(signs, ofChecks, ofEnd);
            return;
        }
        if (MissionInfoHalo.Living()?.Get<Collider>() is { Enabled: true } list)
            signs.Add(new(new Vector2(list.Position.X, list.Position.Z), "map", ofList));
        foreach (Mission mission in missionslist)
            // Until a story's mission is ready, it isn't known whether it is on offer.
            if (
                mission != null
                && mission.Object.ActiveInHierarchy
                && mission is not SpecialMission { started: false }
            )
                signs.Add(SignOf(mission));
    }

    /// <summary>Adds the people who ask for help, each where he stands. During a mission there are none.</summary>
    public void AddPeople(List<MapSign> signs)
    {
        if (restrictMissionStarts)
            return;
        foreach (Mission mission in missionslist)
            if (
                mission is SpecialMission { started: true, Speaker: { } speaker }
                && mission != null
                && mission.Object.ActiveInHierarchy
            )
                signs.Add(SignOf(mission) with { Place = new Vector2(speaker.X, speaker.Z) });
    }

    /// <summary>Adds the rest of the running mission's route to a line on the map.</summary>
    public void AddWay(List<Vector2> line)
    {
        if (restrictMissionStarts && activatedMission is { Kind.HasWay: true } run && run != null)
            run.TraceWay(line);
    }

    /// <summary>Name of the mission or person whose sign stands at a place on the map; empty if there is none.</summary>
    public string NameAt(Vector2 place)
    {
        foreach (Mission mission in missionslist)
            if (mission != null && SignOf(mission).Place == place)
                return mission is SpecialMission story
                    ? Labels.T(story.characterName)
                    : new MissionOffer(mission).Title;
        return
            MissionInfoHalo.Living() is { } list
            && place == new Vector2(list.Position.X, list.Position.Z)
            ? Labels.T("LevelMissions")
            : "";
    }

    /// <summary>The story mission whose sign stands at a place on the map; null if there is none.</summary>
    public SpecialMission? StoryAt(Vector2 place) =>
        missionslist
            .OfType<SpecialMission>()
            .FirstOrDefault(story =>
                story != null && story.Object.ActiveInHierarchy && SignOf(story).Place == place
            );

    static MapSign SignOf(Mission mission)
    {
        Vector2 place = new(mission.Position.X, mission.Position.Z);
        // The symbols of story missions are shown at any distance, because a person is waiting there.
        return mission is SpecialMission story
            ? SignOfStory(place) with
            {
                Name = Labels.T(story.characterName),
            }
            : mission.Kind.SignAt(place);
    }

    internal static MapSign SignOfStory(Vector2 place) => new(place, "star", ofStory, true);
}
