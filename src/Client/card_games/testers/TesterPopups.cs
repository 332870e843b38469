/*
 * Declares a popup that adds nothing to what PopupBase gives it.
 */
using common;

namespace cardGames.views.popups;

public class QAAdminPanelPopup : PopupBase;
