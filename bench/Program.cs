using Vostrane.Bench;

return args switch
{
    ["saves"] => SaveTrials.Run(),
    ["save-game", .. var rest] => SaveGame.Run(rest),
    _ => 0,
};
