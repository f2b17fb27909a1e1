using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>A grain's answer to a player's call: a result as JSON, or why it was refused.</summary>
[GenerateSerializer]
public readonly record struct CallAnswer(
    [property: Id(0)] string? Result,
    [property: Id(1)] string? Refusal,
    [property: Id(2)] int Code
)
{
    public static async Task<CallAnswer> Of(Func<Task<string>> work)
    {
        try
        {
            return new(await work(), null, 0);
        }
        catch (BackendException refused)
        {
            return new(null, refused.Message, refused.Code);
        }
    }
}
