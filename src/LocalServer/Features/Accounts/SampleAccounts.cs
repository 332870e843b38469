namespace LocalServer;

public enum Provider { Social, Google }

public enum PictureKind { Photo, None, Tiny }

/// <summary>Somebody with an account at a provider.</summary>
public sealed record SampleAccount(string Id, string FirstName, string LastName, string Gender, PictureKind Picture = PictureKind.Photo, string MiddleName = "")
{
    public string Name => $"{FirstName} {LastName}";
    public string Email => $"{FirstName}.{LastName}@example.org".ToLowerInvariant();
}

/// <summary>The people of the providers that the server plays. Every social account has the same friends.</summary>
public static class SampleAccounts
{
    private static readonly string[] women = ["Ilse", "Noor", "Paloma", "Yuki", "Zofia"];
    private static readonly string[] men = ["Amadou", "Bastian", "Kiran", "Matteo", "Oren"];
    private static readonly string[] families = ["Adeyemi", "Brandt", "Castell", "Dunmore", "Eklund", "Farrow", "Galanis"];

    public static IReadOnlyList<SampleAccount> Social { get; } =
    [
        new("100001", "Anouk", "Verhoef", "female"),
        new("100002", "Tobias", "Lindqvist", "male", MiddleName: "Emil"),
        new("100003", "Mirela", "Stanescu", "female", PictureKind.None),
        new("100004", "Deniz", "Okafor", Gender: "", PictureKind.Tiny),
    ];

    public static IReadOnlyList<SampleAccount> Google { get; } = [.. Social.Select(account => account with { Id = "2" + account.Id[1..] })];

    /// <summary>Her accounts at both providers lead to a player of her own. The others are linked to the guest who first signs in with them, if he has no such account yet.</summary>
    public static SampleAccount Veteran => Social[2];

    /// <summary>They play the game. Their ids run from 300001.</summary>
    public static IReadOnlyList<SampleAccount> Friends { get; } = [.. Enumerable.Range(0, 50).Select(Acquaintance)];

    /// <summary>They don't play it yet.</summary>
    public static IReadOnlyList<SampleAccount> Invitable { get; } = [.. Enumerable.Range(50, 20).Select(Acquaintance)];

    public static IReadOnlyList<SampleAccount> Of(Provider provider) => provider == Provider.Social ? Social : Google;

    /// <summary>Ten first names and seven family names give seventy people before a name comes again.</summary>
    private static SampleAccount Acquaintance(int number)
    {
        var isWoman = number % 2 == 0;
        var firstNames = isWoman ? women : men;
        return new($"{300001 + number}", firstNames[number / 2 % firstNames.Length], families[number % families.Length], isWoman ? "female" : "male");
    }
}
