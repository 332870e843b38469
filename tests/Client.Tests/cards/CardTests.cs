using cardGames.models;
using common;

namespace Client.Tests.cards;

public class CardTests
{
    [Fact]
    public void Codes_read_back_as_the_same_card()
    {
        string[] codes = [.. "234567890JQKA".SelectMany(rank => "CDHS".Select(suit => $"{rank}{suit}")), "*J", "$J"];
        Assert.Equal(codes, codes.Select(code => new Card(code).ToString()));
        Assert.Equal((Card.RankType.Ten, Card.SuitType.Hearts), (new Card("0H").Rank, new Card("0H").Suit));
        Assert.Equal((210, 416), (new Card("0H").GetHashCode(), new Card("$J").GetHashCode()));
    }

    [Theory]
    [InlineData(null, "card code string is null or length is not 2")]
    [InlineData("10H", "card code string is null or length is not 2")]
    [InlineData("1H", "No valid rank found for 1")]
    [InlineData("qH", "No valid rank found for q")]
    [InlineData("Ah", "No suit found for h")]
    public void Bad_codes_are_refused(string? code, string error) =>
        Assert.Equal(error, Assert.Throws<FormatException>(() => new Card(code)).Message);

    [Fact]
    public void Equal_cards_keep_their_own_ids_and_tags()
    {
        var card = new Card("KD") { PartOfMeld = "1" };
        var copy = new Card(card);
        Assert.True(card == copy && card != null);
        Assert.NotEqual(card.GetID(), copy.GetID());
        Assert.Equal(card.GetID(), card.GetID());
        Assert.Null(copy.PartOfMeld);
    }

    [Theory]
    [InlineData("KD", "K", "13")]
    [InlineData("0D", "10", "10")]
    [InlineData("AD", "A", "A")]
    public void Players_read_ranks_as_their_brand_writes_them(string card, string onCards, string onTiles)
    {
        var rank = new Card(card).Rank;
        Assert.Equal(onCards, rank.GetCardRankStringForUser(MultiAppManager.App.Brisko));
        Assert.Equal(onTiles, rank.GetCardRankStringForUser(MultiAppManager.App.Tessora));
    }
}
