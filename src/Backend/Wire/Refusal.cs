namespace Vostrane.Backend;

/// <summary>The answer to a refused call, as sent over the network.</summary>
public sealed record Refusal(string Message, int Code);
