/*
 * Opens the RummyQA popup for testers with ShowAndRemove.
 */
using common;
using rummy.views;

namespace rummy;

public sealed partial class RummyPopupManager
{
    public void ShowTableQA() => Show<RummyQA>(AddMode.ShowAndRemove);
}
