namespace common.google;

/// <summary>The result of a sign-in with Google.</summary>
public sealed record GoogleData(
    string UserId, string? GivenName, string? FamilyName, string? DisplayName, string? Email, string? ImageUrl, string? IdToken, string? AuthCode);
