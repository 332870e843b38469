/*
 * Makes the shared mission parsing build the rummy kinds of missions and challenges. The factory
 * methods override those of the base parser, and ParseChallengePackage lets the base read the
 * common part before it adds the type and a table filter.
 */
using System.Text.Json.Nodes;
using cardGames.models;
using common.ims.model;
using common.utils;
using rummy.models;
using static cardGames.MissionController;
using static rummy.controllers.RummyMissionController;

namespace rummy.comm;

public sealed partial class RummyModelParser
{
    public override Mission CreateMission(DateTime end_date) => new RummyMission(end_date);

    public override Mission CreateMissionWithProgress(Mission mission, AdHocMissionProgress missionProgress) => new RummyMission(mission, missionProgress);

    public override Challenge CreateChallenge(int order_id, int progress, int prize, ChallengeStatus status, IMSGoodsList imsGoodsList) =>
        new RummyChallenge(order_id, progress, prize, status, imsGoodsList);

    /// <summary>
    /// The parameters bring no challenge type, so it stays at its default; ParseChallengePackage
    /// supplies the one from 'tId'.
    /// </summary>
    public override Challenge CreateChallenge(ChallengeStatus status, int[] thresholds, int order, int prize, int swapsLeft, int bet, BetOperator betOperator,
        IMSGoodsList goods, int progress, bool super) =>
        new RummyChallenge(type: default, status, thresholds, order, prize, swapsLeft, bet, betOperator, goods, progress, super);

    public override Challenge ParseChallengePackage(JsonNode? json)
    {
        var parsed = base.ParseChallengePackage(json);
        // One bet sets both ends of the range, so 500 gives 500 to 500. Variant letters are read
        // as Contract's, where "K" means Kalooki51.
        return new RummyChallenge(parsed, (ChallengeType)json.Int("tId"), new()
        {
            MinBuyIn = parsed.Bet,
            MaxBuyIn = parsed.Bet,
            PlayingVariants = GetPlayingVariants(json.Array("gVt"), GameType.Contract),
            PlayingSubVariants = GetPlayingSubVariants(json.Array("sGVt")),
        });
    }
}
