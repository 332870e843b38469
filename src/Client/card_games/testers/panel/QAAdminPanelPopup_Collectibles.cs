/*
 * Lets a tester choose an album and one of its sets, and sends changes for them through the
 * controller. OnCreated fills the list of albums, and ShowAlbum, ShowSets and ChooseSet then keep
 * currentAlbum and currentSet in step with the two drop-downs. Buttons that change the player go
 * through ForAlbum or ForSet, which do nothing without a choice and close the panel before the
 * request is sent.
 */
using cardGames.collectibles.controllers;
using common.collectibles;
using Engine;

namespace cardGames.views.popups;

/// <summary>Fills and empties albums, and gives packs, kavrels and wild cards.</summary>
public sealed class QAAdminPanelPopup_Collectibles : QAAdminPanelTab
{
    /// <summary>
    /// Options are counted from 0, so these lowest values are added to the chosen index: the third
    /// rarity, index 2, means 3, and the first number of cards, index 0, means 2. The options must
    /// therefore rise by one without gaps.
    /// </summary>
    private const int LowestRarity = 1;
    private const int FewestCards = 2;
    private const int LowestGiftLevel = 1;

    private List<CollectiblesAlbumModel> albums = [];
    private CollectiblesAlbumModel? currentAlbum;
    private CollectiblesSetModel? currentSet;

    public DropDown collectiblesSelectAlbumDropDown = null!;
    public DropDown collectiblesSelectSetDropDown = null!;
    public DropDown numOfCardsDropDown = null!;
    public DropDown rarityDropDown = null!;
    public DropDown giftsLevelDropDown = null!;
    public TextField numOfPacksInput = null!;
    public TextField numOfKavrelsInput = null!;

    private static CardGamesCollectiblesController Albums => CardGamesCollectiblesController.Instance;

    private int Rarity => rarityDropDown.Chosen + LowestRarity;

    public void FinishAlbumsWithAwarded_Clicked() => ForAlbum(Admin.FinishAlbumsWithAwarded);

    public void FinishAlbum_Clicked() => ForAlbum(Admin.FinishAlbum);

    public void AlmostFinishAlbum_Clicked() => ForAlbum(Admin.AlmostFinishAlbum);

    public void ClearAlbum_Clicked() => ForAlbum(Admin.ClearAlbum);

    public void FinishSet_Clicked() => ForSet(Admin.FinishSet);

    public void AlmostFinishSet_Clicked() => ForSet(Admin.AlmostFinishSet);

    public void ClearSet_Clicked() => ForSet(Admin.ClearSet);

    /// <summary>
    /// The number of packs is parsed before the panel closes, but rarity and cards are read after
    /// it, when this lambda runs.
    /// </summary>
    public void GivePack_Clicked() => ForAlbum(numOfPacksInput, (album, packs) => Admin.GetPacks(album, packs, Rarity, numOfCardsDropDown.Chosen + FewestCards));

    public void ClearPacks_Clicked() => ForAlbum(album => Admin.ClearPacks(album, Rarity));

    public void GetKavrels_Clicked() => ForAlbum(numOfKavrelsInput, Admin.GetKavrels);

    public void SetGiftsLevel_Clicked() => ForAlbum(album => Admin.SetGiftLevels(album, giftsLevelDropDown.Chosen + LowestGiftLevel));

    /// <summary>
    /// Shares the packs field and the rarity with GivePack_Clicked, but always sends 1 for the
    /// cards, whatever numOfCardsDropDown shows.
    /// </summary>
    public void GetJokers() => ForAlbum(numOfPacksInput, (album, packs) => Admin.GiveJokers(album, Rarity, packs, cards: 1, logsInAgain: true));

    public void StartFTUE()
    {
        Close();
        Albums.DebugShowCollectiblesUnlocked();
    }

    /// <summary>Asks again for an album that came without its sets.</summary>
    public void RefreshAlbumSets_Clicked()
    {
        if (currentAlbum is { sets.Count: 0 })
            Albums.RefreshAlbumData(currentAlbum.id);
    }

    protected override void OnCreated()
    {
        albums = Albums.Basecontroller.collectiblesModel.albums;
        // Kept in a local so that the handler is taken off the same object it was added to,
        // without a new lookup at the end.
        var controller = Albums;
        // ShowSets is the handler and not ShowAlbum, which would ask for the data again: an album
        // that comes back without sets would then be requested over and over.
        controller.OnAlbumDataRefreshed += ShowSets;
        AtEnd(() => controller.OnAlbumDataRefreshed -= ShowSets);
        collectiblesSelectSetDropDown.Reacts = false;
        collectiblesSelectSetDropDown.Changed += _ => ChooseSet();
        // Fill itself calls ShowAlbum for the first album. The handler is added only on the next
        // line, so filling the list cannot show that album a second time.
        Fill(collectiblesSelectAlbumDropDown, [.. albums.Select(album => $"{album.id} | {album.albumName}")], ShowAlbum);
        collectiblesSelectAlbumDropDown.Changed += ShowAlbum;
    }

    /// <summary>The sets of an album come with its data, which are asked for once for each choice.</summary>
    private void ShowAlbum(int _)
    {
        ShowSets();
        RefreshAlbumSets_Clicked();
    }

    private void ShowSets()
    {
        // Looked up by id each time, so that after a refresh currentAlbum is the object the base
        // controller holds now.
        currentAlbum = Albums.Basecontroller.GetAlbum(IdOf(collectiblesSelectAlbumDropDown) ?? 0);
        Fill(collectiblesSelectSetDropDown, [.. currentAlbum?.sets.Select(set => $"{set.id} | {set.setName}") ?? []]);
        // Called directly because Fill is given no change to run here. Without it currentSet would
        // still belong to the album shown before.
        ChooseSet();
    }

    private void ChooseSet() => currentSet = currentAlbum?.GetSet(IdOf(collectiblesSelectSetDropDown) ?? 0);

    private void ForAlbum(Action<int> change)
    {
        if (currentAlbum == null)
            return;
        Close();
        change(currentAlbum.id);
    }

    private void ForAlbum(TextField field, Action<int, int> change)
    {
        // Without an album, or with text such as "abc", the panel stays open and nothing is sent.
        if (currentAlbum != null)
            CloseAnd(field, number => change(currentAlbum.id, number));
    }

    private void ForSet(Action<int, int> change)
    {
        // Needs a chosen set as well as an album. Set 3 of album 12 goes out as change(12, 3), the
        // album first.
        if (currentSet is { } set)
            ForAlbum(album => change(album, set.id));
    }
}
