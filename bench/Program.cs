using Vostrane.Bench;

return args switch
{
    [] => Budgets.Run(),
    ["drive", .. var words] => DriveTrials.Run(words),
    ["hands", .. var words] => HandTrials.Run(words),
    ["characters", .. var words] => Characters.Run(words),
    ["roads", .. var words] => RoadTrials.Run(words),
    ["missions", .. var words] => MissionTrials.Run(words),
    ["races", .. var words] => Races.Run(words),
    ["physics"] => PhysicsTrials.Run(),
    ["look", .. var words] => Look.Run(words),
    ["effects", .. var words] => Effects.Run(words),
    ["mud", .. var words] => MudTrials.Run(words),
    ["drawing"] => DrawingCost.Run(),
    ["steps"] => StepCost.Run(),
    ["crowd"] => Crowd.Run(),
    ["arches", .. var words] => Arches.Run(words),
    ["changes", .. var words] => Changes.Run(words),
    ["crashes", .. var words] => Crashes.Run(words),
    ["sound"] => SoundCost.Run(),
    ["interface"] => InterfaceCost.Run(),
    ["views", .. var words] => LevelViews.Run(words),
    ["rounds"] => Rounds.Run(),
    ["saves"] => SaveTrials.Run(),
    ["save-game", .. var rest] => SaveGame.Run(rest),
    _ => 0,
};
