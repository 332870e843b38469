using Engine;

namespace platform;

public sealed record OfferedAccount(string Id, string Name, string Email);

/// <summary>Stands for a provider's own sign-in window, and so lies above all of the game. It can always be cancelled.</summary>
public sealed class SignInWindow : PlatformWindow
{
    public Text m_heading = null!;
    public Node m_accounts = null!;
    public Node m_waiting = null!;
    public Template m_accountRow = null!;

    /// <summary>The window waits until it gets its accounts.</summary>
    public void Show(string title, Action cancel)
    {
        m_heading.Content = title;
        Open(cancel);
    }

    /// <param name="choose">Gets the account's id. The window waits again then.</param>
    public void List(IEnumerable<OfferedAccount> accounts, Action<string> choose)
    {
        SetWaiting(false);
        foreach (var account in accounts)
        {
            var row = m_accountRow.Open(m_accounts);
            row.Find("Initial")!.Get<Text>()!.Content = string.Concat(account.Name.EnumerateRunes().Take(1));
            row.Find("Name")!.Get<Text>()!.Content = account.Name;
            row.Find("Email")!.Get<Text>()!.Content = account.Email;
            row.Get<Button>()!.Clicked += () =>
            {
                SetWaiting(true);
                choose(account.Id);
            };
        }
    }

    private void SetWaiting(bool isWaiting)
    {
        m_waiting.Active = isWaiting;
        m_accounts.Active = !isWaiting;
    }
}
