/*
 * Parses collectible albums with their packs, sets and cards, and the answers to opening a pack or
 * a gift. An album is read in two stages: the lists give new models with counts and head data, and
 * ParseColleciblesAlbumData later fills such a model with packs, sets and gift progress.
 * ParseAlbumHead serves both stages. Most methods only build and return models, but ParseOpenGift
 * also updates the album that the collectibles controller holds.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.collectibles.controllers;
using common.collectibles;
using common.ims.model;
using common.models;
using common.utils;
using Engine;

namespace cardGames.comm;

public abstract partial class CardGamesModelParser
{
    public List<CollectiblesAlbumModel> ParseColleciblesActiveAlbums(JsonNode? json) => [.. json.Array("aALt").Select(ParseAssignedAlbum)];

    /// <summary>
    /// These albums are read without the aBc flag, so isAssignedByClientAlbum keeps its default,
    /// unlike in the active list.
    /// </summary>
    public List<CollectiblesAlbumModel> ParseReactivationAlbums(JsonNode? json) => [.. json.Array("rALt").Select(ParseAlbum)];

    /// <summary>
    /// The archive has the same key and shape as the active albums, so a change to that reader
    /// affects both.
    /// </summary>
    public List<CollectiblesAlbumModel> ParseColleciblesAlbumsArchiveData(JsonNode? json) => ParseColleciblesActiveAlbums(json);

    /// <summary>Fills an album known from the list; after an error it stays as it was.</summary>
    public void ParseColleciblesAlbumData(JsonNode? json, CollectiblesAlbumModel model)
    {
        // Goods, packs and sets are read into locals before the model is touched. Moving one of
        // them below ParseAlbumHead could leave a half-changed album after an error.
        var giftGoods = GoodsIn(json, "mGs");
        List<CollectiblesPackModel> packs = [.. json.Array("cPDa").Select(ParsePack)];
        List<CollectiblesSetModel> sets = [.. json.Array("cSDa").Select(ParseSet)];
        ParseAlbumHead(json, model);
        model.isAssignedByClientAlbum = json.Flag("aBc");
        model.cooldownEndDate = UnixTimeIn(json.Int("cDIl"));
        model.currentGiftPoints = json.Int("cGPs");
        model.targetGiftPoints = json.Int("tGPs");
        model.giftLevel = json.Int("gLl");
        model.maxPrize = json.Long("mPe");
        model.giftGoodsPrize = giftGoods;
        model.disposedKavrels = json.Int("nDSs");
        model.packs = packs;
        model.sets = sets;
    }

    /// <summary>
    /// Both ids come from the caller, not from the answer. The album's own model is not changed
    /// here.
    /// </summary>
    public CollectiblesOpenPackModel ParseOpenPack(int albumId, int packId, JsonNode? json) => new()
    {
        albumId = albumId,
        packId = packId,
        albumState = json.TextOrNull("aSe"),
        disposedKavrels = json.Int("nDs"),
        collectedNumberOfCards = json.Int("cCs"),
        setStates = [.. json.Array("ssLt").Select(set => new CollectiblesSetState(set.Int("sId"), set.TextOrNull("sts")))],
        collectiblesDrawingsData = [.. json.Array("ddLt").Select(card => new CollectiblesDrawingData(card.Int("cId"), card.Int("sId"), card.Int("oId"), card.Flag("new")))],
    };

    /// <summary>Some keys differ from those of the album's data.</summary>
    public GiftModel ParseOpenGift(int albumId, JsonNode? json)
    {
        var gift = new GiftModel
        {
            albumId = albumId,
            coinBalanceAfter = CoinBalance.In(json),
            cooldownEndDate = UnixTimeIn(json.Int("cDIl")),
            currentGiftPoints = json.Int("cGp"),
            targetGiftPoints = json.Int("tGp"),
            giftLevel = json.Int("gLv"),
            maxPrize = json.Long("mPe"),
            disposedKavrels = json.Int("nDs"),
            kavrelsThreshold = json.Int("sTd"),
            receivedGoods = RequiredGoods(json.Member("gGs")),
            remainingGoods = [.. json.Array("rGSL").Select(RequiredGoods)],
        };
        // Runs after the gift is complete, so a gift without its goods throws before the album
        // changes. With no current album the new gift goods are not kept.
        if (CardGamesCollectiblesController.Instance.Basecontroller.albumModel is { } album)
            album.giftGoodsPrize = GoodsIn(json, "mGs");
        return gift;
    }

    /// <summary>
    /// Turns seconds from now into a point in Unix time: at 1000, a value of 60 gives 1060 and 0
    /// gives 1000. The result is fixed at the moment of parsing.
    /// </summary>
    private static long UnixTimeIn(int seconds) => Host.Current.Time.Now.ToUnixTimeSeconds() + seconds;

    /// <summary>
    /// For goods that may be missing; unlike RequiredGoods it does not insist on the list.
    /// </summary>
    private IMSGoodsList GoodsIn(JsonNode? json, string key) => ParseGoodsList(json.Member(key).Array("gILt"));

    /// <summary>
    /// Throws if the list is absent or not an array, so that a broken answer is not shown as a gift
    /// of nothing. An empty array is accepted.
    /// </summary>
    private IMSGoodsList RequiredGoods(JsonNode? gift) => ParseGoodsList(
        gift.Member("gILt") as JsonArray ?? throw new JsonException("A gift of the album comes without its goods ('gILt')."));

    private CollectiblesAlbumModel ParseAssignedAlbum(JsonNode? json)
    {
        var album = ParseAlbum(json);
        album.isAssignedByClientAlbum = json.Flag("aBc");
        return album;
    }

    /// <summary>
    /// Fills counts and head data only; packs and sets come with ParseColleciblesAlbumData.
    /// </summary>
    private CollectiblesAlbumModel ParseAlbum(JsonNode? json)
    {
        var album = new CollectiblesAlbumModel
        {
            id = json.Int("aId"),
            numberOfSets = json.Int("tSs"),
            clientAsset = json.Int("cAIx"),
            totalNumberOfCards = json.Int("tCs"),
            collectedNumberOfCards = json.Int("cCs"),
            numberOfPacks = json.Int("nOPs"),
        };
        ParseAlbumHead(json, album);
        return album;
    }

    private void ParseAlbumHead(JsonNode? json, CollectiblesAlbumModel album)
    {
        // What can fail comes before the first change.
        var allGoods = GoodsIn(json, "cAGs");
        // The right side is evaluated before the assignment, so an error in these goods still
        // leaves the album untouched.
        album.AlbumGoods = GoodsIn(json, "aGs");
        album.AlbumAndSetsGoods = allGoods;
        album.albumName = json.TextOrNull("nAe");
        album.state = json.TextOrNull("sTe");
        album.clientDisplayOrder = json.Int("cDOr");
        // These four dates are stored as sent, whereas the cooldown arrives as remaining seconds
        // and is converted.
        album.startDate = json.Long("sDe");
        album.endDate = json.Long("eDe");
        album.previewDate = json.Long("pDe");
        album.postViewDate = json.Long("pVDe");
        album.kavrelsThreshold = json.Int("sTd");
    }

    private static CollectiblesPackModel ParsePack(JsonNode? json)
    {
        var pack = new CollectiblesPackModel
        {
            id = json.Int("pId"),
            maxRarity = json.Int("mRy"),
            numberOfBonusCards = json.Int("nCb"),
            rarityManiaBonus = json.Int("rMb"),
            isJoker = json.Flag("iJr"),
        };
        // The expiration is set by a method of the model, so it cannot be part of the initializer
        // above.
        pack.SetPackExpiration(json.Int("eSs"));
        return pack;
    }

    /// <summary>
    /// Cards are read together with their set, so one that throws fails the set and, through it,
    /// the whole album.
    /// </summary>
    private CollectiblesSetModel ParseSet(JsonNode? json) => new()
    {
        id = json.Int("sId"),
        setName = json.TextOrNull("nAe"),
        orderId = json.Int("oId"),
        clientAssetIndex = json.Int("cAIx"),
        state = json.TextOrNull("sTe"),
        prizes = GoodsIn(json, "cSGs"),
        setCards = [.. json.Array("cDa").Select(card => new CollectiblesCardModel
        {
            id = card.Int("cId"),
            cardName = card.TextOrNull("nAe"),
            rarity = card.Int("rAy"),
            counter = card.Int("cOr"),
        })],
    };
}
