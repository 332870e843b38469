using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>
/// The way to the mini-game's server. A request writes its answer into the model or hands it to the controller. It never raises an
/// error: false says that it has failed, and then the model is as before.
/// </summary>
public interface IMiniGameComm
{
    Task<bool> GetActivePlans();

    Task<bool> GetUserPlanProgress(PlanType planType);

    Task<bool> UserPlay(PlanType planType, UserAction action);

    Task<bool> AwardGemsCheat(PlanType planType, int gemsNumber);

    Task<bool> AwardTicketsCheat(PlanType planType, int ticketsNumber);

    /// <param name="stageId">Counted from 1.</param>
    Task<bool> SkipStagesCheat(PlanType planType, int stageId);

    Task<bool> SkipTiersCheat(PlanType planType, int tierId);

    Task<bool> PurgeUserPlanCheat(PlanType planType);
}

/// <summary>The server's error numbers.</summary>
public enum MiniGameResponseStatus { OK = 0, PlanDoesNotExist = 1, UnknownAction = 2, InsufficientEntryFee = 3, InvalidGameFlow = 4, InternalServerError = 5 }

public static class MiniGameResponseStatuses
{
    /// <summary>The text for the log.</summary>
    public static string ToErrorMessage(int status) => (MiniGameResponseStatus)status switch
    {
        MiniGameResponseStatus.PlanDoesNotExist => "Velmora MiniGame Server returned 'Plan Does Not Exist' error",
        MiniGameResponseStatus.UnknownAction => "Velmora MiniGame Server returned 'Unknown Action' error",
        MiniGameResponseStatus.InsufficientEntryFee => "Velmora MiniGame Server returned 'Insufficient Entry Fee' error",
        MiniGameResponseStatus.InvalidGameFlow => "Velmora MiniGame Server returned 'Invalid Game Flow' error",
        MiniGameResponseStatus.InternalServerError => "Velmora MiniGame Server returned 'Internal Error'",
        _ => $"Velmora MiniGame Server returned error status {status} which is unfamiliar to the client.",
    };
}
