using Vostrane.Bench;

return args switch
{
    ["drive", .. var words] => DriveTrials.Run(words),
    ["physics"] => PhysicsTrials.Run(),
    ["steps"] => StepCost.Run(),
    ["saves"] => SaveTrials.Run(),
    ["save-game", .. var rest] => SaveGame.Run(rest),
    _ => 0,
};
