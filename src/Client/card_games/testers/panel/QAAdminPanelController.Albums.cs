/*
 * Sends the panel's requests about albums, sets, packs, kavrels and gift levels to the server.
 * Nearly all of them hand the answer to ThenLogIn, which logs in again after a success and
 * otherwise logs the given text with the error number. GetPacks and GetKavrels first refuse a
 * count below 1. GiveJokers deals with its answer itself, because its caller decides whether a
 * login follows.
 */
using common;
using common.utils;

namespace cardGames.controllers;

/// <summary>The requests for albums.</summary>
public sealed partial class QAAdminPanelController
{
    public void FinishAlbumsWithAwarded(int album) => Server.FullAlbumAwarded(album, ThenLogIn($"failed to finish album {album}."));

    public void FinishAlbum(int album) => Server.FullAlbum(album, ThenLogIn($"failed to finish album {album}."));

    public void AlmostFinishAlbum(int album) => Server.AlmostFullAlbum(album, ThenLogIn($"failed to finish album {album}."));

    public void ClearAlbum(int album) => Server.ClearAlbum(album, ThenLogIn($"failed to clear album {album}."));

    public void FinishSet(int album, int set) => Server.FinishSet(album, set, ThenLogIn($"failed to finish set {set} in album {album} ."));

    public void AlmostFinishSet(int album, int set) => Server.AlmostFinishSet(album, set, ThenLogIn($"failed to almost finish set {set} in album {album} ."));

    public void ClearSet(int album, int set) => Server.ClearSet(album, set, ThenLogIn($"failed to clear set {set} in album {album} ."));

    public void GetPacks(int album, int packs, int rarity, int cards)
    {
        // With 0 packs the tester sees the message for three seconds and no request goes out, so
        // no login follows either.
        if (packs < 1)
            Tell("number of packs needs to be at least 1\n");
        else
            Server.GetPacks(album, packs, rarity, cards, ThenLogIn($"failed to get {packs} packs for album {album} with max rarity of {rarity} and {cards} cards."));
    }

    public void ClearPacks(int album, int rarity) => Server.ClearPacks(album, rarity, ThenLogIn($"failed to clear packs for album {album} with max rarity of {rarity}."));

    public void GetKavrels(int album, int kavrels)
    {
        if (kavrels < 1)
            Tell("number of kavrels needs to be at least 1\n");
        else
            Server.GetKavrels(album, kavrels, ThenLogIn($"failed to get {kavrels} kavrels in album {album} ."));
    }

    public void SetGiftLevels(int album, int giftLevel) => Server.SetGiftsLevel(album, giftLevel, ThenLogIn($"failed to set {giftLevel} in album {album} ."));

    /// <summary>Unlike the others, this one may be sent while another request is under way.</summary>
    public void GiveJokers(int album, int rarity, int packs, int cards, bool logsInAgain) => Server.GiveJokers(rarity, packs, cards, album, (success, answer) =>
    {
        // A failure is logged whatever logsInAgain says. With logsInAgain false a success is only
        // logged, so the client shows the jokers after some later login; a caller can thus send
        // several of these and log in once at the end.
        if (!success)
            LoggerController.Error($"failed to get jokers pack, error number: {answer.Int("eNr")} error message: {answer.Text("eMe")}");
        else if (logsInAgain)
            LoginAgain();
        else
            LoggerController.Write("Got jokers but not invoking re-login yet");
    });
}
