/*
 * Picks a maker by the exact words of the command line and returns its result as exit code;
 * anything else, even a missing folder, gives 2.
 */
using Vostrane.Makers;

return args switch
{
    ["prices"] => PriceList.Run(),
    ["shop"] => ShopBuilds.Run(),
    ["show"] => ShowBuilds.Run(),
    ["rivals"] => RivalBuilds.Run(),
    ["events"] => EventBuilds.Run(),
    ["rims", var folder] => Cutouts.Rims(folder),
    ["parts", var folder] => Cutouts.Parts(folder),
    _ => Explain(),
};

static int Explain()
{
    Console.Error.WriteLine("Makes one of: prices, shop, show, rivals, events, rims FOLDER, parts FOLDER");
    return 2;
}
