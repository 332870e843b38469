/*
 * Puts question popups on PopupManager's stack in several modes and writes what its events report
 * into a text beside them. Build subscribes before it asks the first question, so the trace has
 * that one too. Ask and the step for a lone popup share one counter, and Trace adds the lines.
 */
using common;
using Engine;

namespace Gallery.popups;

/// <summary>Shows how popups cover one another, wait and come back, beside a trace of the events that the stack raises.</summary>
public sealed class StackScene : GalleryScene
{
    private const int ShownLines = 16;

    private readonly List<string> lines = [];
    private int number;

    public override void Build(Stage stage)
    {
        var popups = PopupManager.Instance;
        var trace = stage.Host.Templates.Open("EventTrace", stage.Root).Find("Lines")!.Get<Text>()!;
        // The fields outlive a single Build, so a scene that is built again must begin with an
        // empty trace and "Popup 1".
        lines.Clear();
        number = 0;
        popups.OnPopupShown += shown => Trace(shown ? $"shown: {((QuestionPopup)popups.GetOpenPopup!).m_title.Content}" : "one is hidden");
        popups.OnPopupDestroyed += left => Trace($"{left} on the stack");
        popups.OnLastPopupClosed += () => Trace("the last one closes");
        Ask(AddMode.ShowAndRemove);
        stage.Step("Cover and keep", () => Ask(AddMode.ShowAndKeep));
        stage.Step("Cover and remove", () => Ask(AddMode.ShowAndRemove));
        stage.Step("Wait behind", () => Ask(AddMode.DontShowIfPopupShown));
        stage.Step("Only if alone", () =>
        {
            var question = stage.Open<QuestionPopup>();
            question.SetTexts($"Popup {++number}", "I only come when no other is listed.", "Good", "Close");
            popups.AddPopup(question.Node);
        });
        stage.Step("Close", popups.HidePopup);
        stage.Step("Close all", popups.RemoveAllPopups);

        // The number is given when the question is asked, not when it appears, so one that waits
        // can show up after higher numbers. The callback calls Ask again, and the chain can go on
        // without end.
        void Ask(AddMode mode) => popups.ShowQuestionPopup(mode, $"Popup {++number}", mode switch
        {
            AddMode.ShowAndKeep => "The one before comes back after me.",
            AddMode.DontShowIfPopupShown => "I waited until all others had gone.",
            _ => "I took the place of the one before.",
        }, "Next", "Close", () => Ask(AddMode.ShowAndRemove), null);

        void Trace(string line)
        {
            lines.Add(line);
            // The list keeps the whole history; only the text is cut to the last 16 lines.
            trace.Content = string.Join('\n', lines.TakeLast(ShownLines));
        }
    }
}
