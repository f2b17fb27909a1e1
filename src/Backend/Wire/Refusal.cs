namespace Vostrane.Backend;

/// <summary>How a refused call is answered over the network.</summary>
public sealed record Refusal(string Message, int Code);
