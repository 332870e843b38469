/*
 * Turns the answers of the players into speech bubbles, button states and waiting times. For a
 * rematch, each answer is worded by what the other side has said so far, and the verdict then sets
 * the buttons and, if all agree, briefly holds back the game's commands. For a new game with the
 * same partner, a reply changes the button's text, and a countdown on that button ends in a
 * refusal. Both dialogues share the player's avatar and its bubble.
 */
using cardGames;
using common;
using common.comm;
using rummy.controllers;

namespace rummy.views;

// What the players say to each other: about a rematch, and about staying partners in games that have teams.
public sealed partial class ModularEndGameOverlay
{
    private const string Yes = "OK";
    private const string Proposal = "Let's play again";
    private const string No = "Sorry I've got to go";
    private const string PartnerProposal = "Let's partner again!";
    private const int PartnerAccepts = 1;
    private const int PartnerDeclines = 2;
    private const double SecondsToReadAgreement = 1;

    private Engine.Timer? partnerAgainTimer;

    public ModularEndgameAvatar partnerAvatar = null!;

    public void InitPartnerAgain()
    {
        Phases.SubscribeToPartnerReply(PartnerInitiatedPartnerAgain);
        // The partner may have replied before this screen subscribed, so a stored reply is
        // replayed. Any other value means there is nothing to show yet.
        if (Phases.PartnerAgainResponse() is var response and (PartnerAccepts or PartnerDeclines))
            PartnerInitiatedPartnerAgain(response == PartnerAccepts);
    }

    /// <param name="gotResponse">The partner has asked first.</param>
    public void PlayerInitiatedPartnerAgain(bool gotResponse)
    {
        EndGameUserControls.TogglePartnerAgainInteractable(false);
        ShowAvatarBubbleText(playerAvatar, gotResponse ? "OK!" : PartnerProposal);
    }

    public void PartnerInitiatedPartnerAgain(bool accept)
    {
        if (!accept)
        {
            CancelPartnerAgain();
            return;
        }
        EndGameUserControls.ChangePartnerAgainText("accept");
        ShowAvatarBubbleText(partnerAvatar, PartnerProposal);
    }

    public void CancelPartnerAgain()
    {
        playerAvatar.FallSilent();
        ShowAvatarBubbleText(partnerAvatar, "Sorry, gotta go!");
        EndGameUserControls.TogglePartnerAgainInteractable(false);
        // Without this, the next tick would write its number over "Declined".
        StopPartnerAgainTimer();
        EndGameUserControls.ChangePartnerAgainText("Declined");
    }

    /// <summary>Counts down on the button, and cancels when the time is up.</summary>
    public void StartPartnerAgainTimer(int seconds)
    {
        StopPartnerAgainTimer();
        if (seconds < 1)
        {
            CancelPartnerAgain();
            return;
        }
        // Each tick starts the next one with a second less. From 3 the button reads "accept 2",
        // "accept 1" and "accept 0"; the last call gets 0 and cancels at once, three seconds after
        // the start.
        partnerAgainTimer = Delay(1, () =>
        {
            EndGameUserControls.ChangePartnerAgainText($"accept {seconds - 1}");
            StartPartnerAgainTimer(seconds - 1);
        });
    }

    public void StopPartnerAgainTimer() => partnerAgainTimer?.Cancel();

    private static void ShowAvatarBubbleText(ModularEndgameAvatar avatar, string text)
    {
        avatar.Say(text);
        Sounds.ChatBubble();
    }

    private void OnRematchAnswer(int position, bool accept)
    {
        // Only the two seats of a duel have an avatar here, so any other seat is logged and
        // dropped.
        if (position is not (GameController.CLIENT or OpponentSeat))
        {
            LoggerController.Error("bad player position for rematch answer");
            return;
        }
        var isOwn = position == GameController.CLIENT;
        // This is the answer of the side that hasn't just spoken. If the player accepts first, it
        // is Undecided and he says "Let's play again"; when the opponent then accepts, it no
        // longer is, and he says "OK".
        var other = Phases.AnswerOf(isOwn ? OpponentSeat : GameController.CLIENT);
        var acceptance = other == RematchAnswer.Undecided ? Proposal : Yes;
        if (!isOwn)
        {
            Sounds.ChatOpenClose(true);
            opponentAvatar.Say(accept ? acceptance : No);
            return;
        }
        // Comes before the early return, so the opponent stops thinking even when the player's no
        // isn't spoken.
        if (!accept)
            opponentAvatar.StopThinking();
        // After the opponent's no, the player's own is not worth a word.
        if (playerAvatar.IsSpeaking || (!accept && other == RematchAnswer.Decline))
            return;
        playerAvatar.Say(accept ? acceptance : No);
        if (accept && other == RematchAnswer.Undecided)
            opponentAvatar.Think();
    }

    /// <summary>The next match comes together with the second yes, and its deal closes this screen. So it waits until that yes has been read.</summary>
    private void OnRematchVerdict(bool accept)
    {
        EndGameUserControls.DisableRematchButtonOnVerdict(accept);
        if (!accept)
            return;
        // Holds the new deal in the queue until ReleaseGameQueue runs a second later. A refusal
        // has returned above and never stops the queue.
        GameServerManager.Instance.Commands_manager.DisableCommandsQueue(CommandsManager.QueueTypes.Game);
        Delay(SecondsToReadAgreement, () => ReleaseGameQueue());
    }
}
