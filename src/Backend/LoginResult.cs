namespace Vostrane.Backend;

/// <summary>Data of the account that has logged in. A time is null if the service doesn't know it.</summary>
public sealed record LoginResult(
    string EntityId,
    string EntityType,
    DateTime? LastLogin,
    DateTime? Created,
    string? DisplayName,
    string? Country
);
