/*
 * Runs one name edit at a time: Init shows the node, fills the field and keeps the callback, and
 * accepting or cancelling ends in Close, which reports the choice and hides the node. The length
 * is checked at each change and governs the accept button, while listed words are looked for only
 * on accepting.
 */
using common;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>Lets the player write a name, and refuses one of the wrong length or with a listed word.</summary>
[Element]
public sealed class NameEditToolTipView : Component
{
    private const int ShortestName = 3;
    private const int LongestName = 12;

    public TextField m_inputText = null!;
    public Node m_errorText = null!;
    public Button m_acceptButton = null!;
    public Node censorshipAllert = null!;

    private string m_last_name_selected = "";
    private Action<string, bool>? OnChoiceClicked;

    private string TypedName => m_inputText.Text.Trim();

    /// <param name="onChoiceClicked">Gets the name, and whether the player accepted it.</param>
    public void Init(string name, Action<string, bool> onChoiceClicked)
    {
        Node.Active = true;
        m_errorText.Active = false;
        censorshipAllert.Active = false;
        m_last_name_selected = name;
        OnChoiceClicked = onChoiceClicked;
        m_inputText.Text = name;
        ValidateNameLength();
        EditPenClicked();
    }

    public string GetName() => m_last_name_selected;

    public bool ValidateNameLength()
    {
        // Counts without outer spaces: " Al " has 2 characters and is refused, " Anna " has 4 and
        // passes. AcceptClicked hands on the same trimmed text.
        var isValid = TypedName.Length is >= ShortestName and <= LongestName;
        m_errorText.Active = !isValid;
        m_acceptButton.Reacts = isValid;
        ViewUtils.EnableDisableButtonText(m_acceptButton);
        return isValid;
    }

    public void NameTextBoxValueChanged(string text)
    {
        censorshipAllert.Active = false;
        ValidateNameLength();
    }

    public void OnTextBoxSelect() => ValidateNameLength();

    public void NameTextBoxEndEdit(string text)
    {
        // Only if the field still has the selection; otherwise this would take it from whatever
        // the player has just picked.
        if (ValidateNameLength() && Host.Input.Selected == m_inputText.Entry.Node)
            Host.Input.Select(null);
    }

    /// <summary>What the player types takes the place of the name.</summary>
    public void EditPenClicked()
    {
        m_inputText.Select();
        m_inputText.Entry.SelectAll();
    }

    public void AcceptClicked()
    {
        m_last_name_selected = TypedName;
        // False means that a listed word was found. The tooltip then stays open, and the next
        // change of the text hides the warning. A field without the component is not checked.
        if (m_inputText.Node.Get<Сensorship>() is { Is_censored: false })
        {
            censorshipAllert.Active = true;
            return;
        }
        Close(accepted: true);
        CardGamesNotificator.Instance.SetUserNameTag(m_last_name_selected);
    }

    /// <summary>
    /// The callback still gets a name, the one last set by Init or AcceptClicked, so its receiver
    /// must go by the flag.
    /// </summary>
    public void CancelClicked() => Close(accepted: false);

    protected override void OnCreated()
    {
        m_inputText.Submitted += _ => m_acceptButton.Click();
        this.CloseWithBackKey(() => Node.Active, CancelClicked);
    }

    private void Close(bool accepted)
    {
        Host.Raise(OnChoiceClicked, m_last_name_selected, accepted);
        Node.Active = false;
    }
}
