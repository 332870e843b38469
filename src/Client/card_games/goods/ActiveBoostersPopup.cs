using common;

namespace cardGames.views.popups;

public class ActiveBoostersPopup : PopupBase;
