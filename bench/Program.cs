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
    ["results", .. var words] => RaceResults.Run(words),
    ["money"] => Money.Run(),
    ["hills", .. var words] => HillTrials.Run(words),
    ["water", .. var words] => WaterTrials.Run(words),
    ["put-back", .. var words] => PutBackTrials.Run(words),
    ["winch", _, _, .. var models] when models.Length > 0 => WinchTrials.Run(args[1..]),
    ["aids", .. var words] => AidTrials.Run(words),
    ["physics", .. var words] => PhysicsTrials.Run(words),
    ["look", .. var words] => Vostrane.Bench.Look.Run(words),
    ["effects", .. var words] => Effects.Run(words),
    ["mud", _, _, _, ..] => MudTrials.Run(args[1..]),
    ["frames", .. var words] => FrameCost.Run(words),
    ["memory", .. var words] => MemoryTrial.Run(words),
    ["card", .. var words] => CardTrial.Run(words),
    ["packages", .. var words] => Packages.Run(words),
    ["drawing", .. var words] => DrawingCost.Run(words),
    ["steps"] => StepCost.Run(),
    ["crowd"] => Crowd.Run(),
    ["editing"] => EditingCost.Run(),
    ["levels", .. var words] => LevelCosts.Run(words),
    ["rooms", .. var words] => RoomLoad.Run(words),
    ["servers"] => ServerTrials.Run(),
    ["strangers", .. var words] => Strangers.Run(words),
    ["arches", .. var words] => Arches.Run(words),
    ["changes", _, _, ..] => Changes.Run(args[1..]),
    ["crashes", .. var words] => Crashes.Run(words),
    ["sound"] => SoundCost.Run(),
    ["interface"] => InterfaceCost.Run(),
    ["paint"] => PaintCost.Run(),
    ["cards", .. var words] => VehiclePictures.Cards(words),
    ["scenes", .. var words] => VehiclePictures.Scenes(words),
    ["views", .. var words] => LevelViews.Run(words),
    ["landscapes", .. var words] => Landscapes.Run(words),
    ["level-files", .. var words] => LevelFiles.Run(words),
    ["rounds"] => Rounds.Run(),
    ["saves"] => SaveTrials.Run(),
    ["save-game", .. var rest] => SaveGame.Run(rest),
    ["mud", ..] => Explain("mud LEVEL MODEL TYRE..."),
    ["winch", ..] => Explain("winch LEVEL COUNT MODEL..."),
    ["changes", ..] => Explain("changes FOLDER MODEL..."),
    [var word, ..] => Explain($"no measurement is called {word}; bench/Program.cs lists them"),
};

static int Explain(string usage)
{
    Console.Error.WriteLine(usage);
    return 2;
}
