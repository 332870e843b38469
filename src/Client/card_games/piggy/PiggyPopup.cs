using common;

namespace cardGames.views.popups;

public class PiggyPopup : PopupBase;
