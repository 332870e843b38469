/*
 * Sends messages to ToastManager over a gin table and shows in a text what became of the latest
 * one. The handlers are attached before the first toast, so its opening is noted as well. Each
 * event overwrites the text, which therefore holds a state and not a history.
 */
using common;
using Engine;

namespace Gallery.popups;

/// <summary>Short messages. One that comes while another is shown, or soon after, is refused.</summary>
public sealed class ToastsScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        stage.Open("GinTableScreen");
        var toasts = ToastManager.Instance;
        var trace = stage.Host.Templates.Open("EventTrace", stage.Root).Find("Lines")!.Get<Text>()!;
        ToastManager.ToastOpen += () => trace.Content = "shown";
        ToastManager.ToastDenied += () => trace.Content = "refused";
        ToastManager.ToastClose += () => trace.Content = "gone";
        toasts.ShowOneLinerToast("It's not your turn");
        stage.Step("In place of the other", () => toasts.ShowInstantToast("Take a card first", 3));
        stage.Step("Refused", () => toasts.ShowOneLinerToast("Nobody sees this"));
        stage.Step("Leave the program for a moment", () =>
        {
            // Both changes come in one step with no Run between them, so the toast meets a leave
            // and a return back to back.
            stage.Host.SetMinimised(true);
            stage.Host.SetMinimised(false);
        });
        stage.Step("Several lines", () => toasts.ShowMultiLineToast("These cards don't belong together.\nA run has one suit, a set one rank.", 900, 190));
        stage.Step("Away", toasts.RemoveToast);
        stage.Step("With a picture", () => toasts.ShowOneLinerToastWithImage("These cards are no meld.\nA run has one suit.", "card-classic-hearts-7", 750, 225, time: 3));
    }
}
