using System.Collections;
using System.Text.Json.Nodes;
using cardGames.collectibles.controllers;
using cardGames.collectibles.models;
using cardGames.models;
using cardGames.views;
using common;
using common.comm;
using common.utils;
using Engine;

namespace rummy.controllers;

/// <summary>Announces the packs that a match promises, each on its turn, and introduces the album only in the lobby.</summary>
public sealed class RummyCollectiblesController : CardGamesCollectiblesController
{
    private string? m_currentCollectiblesGame;

    public static new RummyCollectiblesController Instance => Singles.Get<RummyCollectiblesController>();

    /// <summary>The pack of the player's present turn, or else the next one.</summary>
    private StartGameData? NextPack => m_startGameDatas?.Find(pack => pack.turnNumber >= GameController.Instance.GetPlayerTurnNumber());

    public override void ShowCollectiblesFlow() => PopupTiming.Instance.Owe(base.ShowCollectiblesFlow);

    /// <summary>Replaces the promises by those of an answer. After a failure they stay as they are.</summary>
    /// <param name="isReconnect">Not used.</param>
    public void GetCollectibleDataDone(bool success, JsonNode? answer, bool isReconnect)
    {
        if (!Answers.TryRead(success, () => ReadPromises(answer), out var promises))
            return;
        m_startGameDatas = [];
        // Only a tile of the lobby says how many packs its table brings. The match may have come from a rematch, a quest or an event.
        ModelManager.Instance.GaranteedPackNum = promises.Count(promise => promise != null);
        promises.ForEach(SetStartGameData);
        if (promises.Count == 0)
            SetStartGameData(null);
    }

    /// <summary>Adds a promise; null stops listening to turns.</summary>
    public void SetStartGameData(StartGameData? data)
    {
        GameController.Instance.OnTurnPassed -= HandleUserStart;
        if (data == null)
            return;
        GameController.Instance.OnTurnPassed += HandleUserStart;
        m_startGameDatas ??= [];
        m_startGameDatas.Add(data);
        var store = ModelManager.Instance;
        if (store.LastGameID == m_currentCollectiblesGame)
            return;
        m_currentCollectiblesGame = store.LastGameID;
        NewPacksAdded(Math.Max(1, store.GaranteedPackNum));
    }

    /// <summary>Forgets the packs that the last match promised, and stops listening to turns.</summary>
    public void ClearStartGameData()
    {
        SetStartGameData(null);
        m_startGameDatas?.Clear();
    }

    /// <returns>The next turn that brings a pack, or the present one; -1 if no pack is to come.</returns>
    public int GetCurrentTurnNumber() => NextPack?.turnNumber ?? -1;

    /// <summary>True once any match has been asked for its packs.</summary>
    public bool EligiblaeForPack() => m_startGameDatas != null;

    protected override void OnStarted()
    {
        base.OnStarted();
        LobbyController.Instance.OnLogin += SetShouldRefreshAlbumDataTrue;
    }

    private static List<StartGameData?> ReadPromises(JsonNode? answer)
    {
        if (answer.Has("pAd"))
            return [.. answer.Array("pAd").Select(ReadPromise)];
        return answer.Text("sts") == "S" ? [ReadPromise(answer)] : [];
    }

    /// <returns>Null if no pack is promised.</returns>
    private static StartGameData? ReadPromise(JsonNode? json) => json.Int("pId") == 0 ? null
        : new(json.Int("aId"), json.Int("mRy"), json.Int("pId"), json.Int("tNm"), cardBoom: json.Int("nCb") > 0, json.Int("rMb"));

    private void HandleUserStart(int turnNumber)
    {
        if (GetCurrentTurnNumber() == turnNumber)
            Run(Announce(NextPack!));
    }

    /// <summary>A quest's bag that comes on the same turn is shown first.</summary>
    private IEnumerator Announce(StartGameData pack)
    {
        var overlays = RummyOverlaysManager.Instance;
        if (IsBagShown())
            yield return Wait.Until(() => !IsBagShown());
        if (m_startGameDatas?.Contains(pack) == true && !GameController.Instance.GameEnded)
            overlays.ShowCollectibleDeckOverlay(pack.maxRarity, pack.cardBoom, pack.rarityMania, overlayClosedDelegate: null);

        bool IsBagShown() => overlays.IsAlive() && overlays.IsOverlayOfTypeActiveInHierarchy<QuestBoostRewardOverlay>();
    }
}
