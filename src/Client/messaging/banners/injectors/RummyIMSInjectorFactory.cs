using cardGames.ims;
using cardGames.models;
using common.ims.views;
using Engine;
using rummy.views;

namespace rummy.ims;

public sealed class RummyIMSInjectorFactory : CardGamesIMSInjectorFactory
{
    private static readonly string[] promoRoomLocations = ["R11", "R12", "R13", "R14", "R21", "R22", "R23", "R24"];

    public Template m_countdown = null!;

    public static new RummyIMSInjectorFactory Instance => Singles.Get<RummyIMSInjectorFactory>();

    public override IReadOnlyDictionary<string, string> DictLogos => VariantRulesLogos.variantRulesDictLogos;

    /// <summary>The art of the games' logos on the tables of the variant room.</summary>
    public IReadOnlyList<string> GameLogosOnVariantTables { get; } = ["emblem-kavrels", "emblem-brisko", "emblem-tessora"];

    public override IMSBannerInjector CreateByTemplate(string? templateName) => templateName switch
    {
        "POT" => new RummyIMSOTPromoRoomInjector(),
        "PBN" => new RummyIMSPromoRoomInjector(),
        _ => base.CreateByTemplate(templateName),
    };

    public override IMSBannerInjector CreateByLocation(string? locationName)
    {
        var injector = promoRoomLocations.Contains(locationName) ? new RummyIMSPromoRoomInjector() : base.CreateByLocation(locationName);
        injector.User = ModelManager.Instance.GetUser();
        return injector;
    }

    public override void AddCountdown(Node content) => m_countdown.Open(content);
}
