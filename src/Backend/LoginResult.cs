namespace Vostrane.Backend;

/// <summary>Data of the account that has logged in. LastLogin and Created are null if the service doesn't know them.</summary>
public sealed record LoginResult(
    string EntityId,
    string EntityType,
    DateTime? LastLogin,
    DateTime? Created,
    string? DisplayName,
    string? Country
);
