namespace Vostrane.Backend;

/// <summary>The account that has logged in. A time is null where the service doesn't know it.</summary>
public sealed record LoginResult(
    string EntityId,
    string EntityType,
    DateTime? LastLogin,
    DateTime? Created,
    string? DisplayName,
    string? Country
);
