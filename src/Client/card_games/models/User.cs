using common;
using common.models;

namespace cardGames.models;

/// <summary>A player as others see them: with an avatar, statistics and a design of the cards.</summary>
public abstract class User : CommonUser
{
    /// <summary>A design that the player owns, with the art of its title and its view.</summary>
    public sealed record DeckData(CardDeckModel CardDeckModel, string Title, string View);

    private MAvatarModel? m_mavatarModel;

    /// <summary>None until they are fetched.</summary>
    public UserStats? Stats { get; set; }

    /// <summary>The design that the player plays with.</summary>
    public CardDeckModel? DeckModel { get; set; }

    public Dictionary<string, DeckData> DeckIDtoData { get; private set; } = [];

    public string[] DeckIDs => [.. DeckIDtoData.Keys];

    public override string? Nickname => m_mavatarModel?.NickName;

    public void SetDeckIDtoDataDictionary(Dictionary<string, DeckData> decks) => DeckIDtoData = decks;

    public MAvatarModel? GetMAvatar() => m_mavatarModel;

    public void SetMAvatar(MAvatarModel model)
    {
        // Views listen to the model that they were given, so a second one is a mistake.
        if (m_mavatarModel != null)
            LoggerController.Error("AvatarModel cannot be set twice for User");
        m_mavatarModel = model;
    }
}
