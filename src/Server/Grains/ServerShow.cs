using System.Text.Json;
using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>Access to the entries of the vehicle show, which are stored with the other shared items.</summary>
sealed class ServerShow(IGrainFactory grains) : IShowEntries
{
    IShelfGrain Shelf => grains.GetGrain<IShelfGrain>(0);

    public async Task Prepare(string player, string id, ItemDraft draft)
    {
        CallAnswer answer = await Shelf.Prepare(player, id, JsonSerializer.Serialize(draft));
        if (answer.Refusal is { } why)
            throw new BackendException(why, answer.Code);
    }

    public Task Show(string player, string id) => Shelf.Show(player, id);
}
