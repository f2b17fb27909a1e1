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
    ["rivals"] => RivalBuilds.Run(),
    ["prices"] => PriceList.Run(),
    ["shop"] => ShopBuilds.Run(),
    ["money"] => Money.Run(),
    ["events"] => EventBuilds.Run(),
    ["hills", .. var words] => HillTrials.Run(words),
    ["water", .. var words] => WaterTrials.Run(words),
    ["aids", .. var words] => AidTrials.Run(words),
    ["physics", .. var words] => PhysicsTrials.Run(words),
    ["look", .. var words] => Vostrane.Bench.Look.Run(words),
    ["effects", .. var words] => Effects.Run(words),
    ["mud", _, _, _, ..] => MudTrials.Run(args[1..]),
    ["frames", .. var words] => FrameCost.Run(words),
    ["memory", .. var words] => MemoryTrial.Run(words),
    ["drawing", .. var words] => DrawingCost.Run(words),
    ["steps"] => StepCost.Run(),
    ["crowd"] => Crowd.Run(),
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
    ["rims", var folder] => Cutouts.Rims(folder),
    ["parts", var folder] => Cutouts.Parts(folder),
    ["cards", .. var words] => VehiclePictures.Cards(words),
    ["scenes", .. var words] => VehiclePictures.Scenes(words),
    ["views", .. var words] => LevelViews.Run(words),
    ["landscapes", .. var words] => Landscapes.Run(words),
    ["rounds"] => Rounds.Run(),
    ["saves"] => SaveTrials.Run(),
    ["save-game", .. var rest] => SaveGame.Run(rest),
    ["mud", ..] => Explain("mud LEVEL MODEL TYRE..."),
    ["changes", ..] => Explain("changes FOLDER MODEL..."),
    ["rims" or "parts", ..] => Explain($"{args[0]} FOLDER"),
    [var word, ..] => Explain($"no measurement is called {word}; bench/Program.cs lists them"),
};

static int Explain(string usage)
{
    Console.Error.WriteLine(usage);
    return 2;
}
