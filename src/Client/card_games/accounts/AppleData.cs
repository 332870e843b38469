namespace common.apple;

/// <summary>The result of a sign-in with Apple.</summary>
public sealed class AppleData
{
    public bool SignedIn;
    public string UserId = "";
    public string FirstName = "";
    public string LastName = "";
    public string Email = "";

    /// <summary>Tells the servers that it is really this person. Whoever reads it can sign in as that person.</summary>
    public byte[] IdentityToken = [];

    /// <inheritdoc cref="IdentityToken"/>
    public byte[] AuthorizationCode = [];
}
