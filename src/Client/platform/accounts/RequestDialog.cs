using Engine;

namespace platform;

/// <summary>The social network's own dialog before it sends a gift or an invitation.</summary>
public sealed class RequestDialog : PlatformWindow
{
    private readonly List<(string Id, Toggle Box)> offered = [];
    private Action<IReadOnlyList<string>>? onSend;

    public Text m_heading = null!;
    public Text m_message = null!;
    public Text m_recipients = null!;
    public Node m_friends = null!;
    public Button m_send = null!;
    public Template m_friendBox = null!;

    /// <param name="request">Without recipients, the player chooses among those whom <see cref="Offer"/> lists.</param>
    /// <param name="send">Gets the ids of the recipients. The dialog stays until its caller has an answer, and then closes it or calls <see cref="OfferAgain"/>.</param>
    /// <param name="cancel">Runs when the dialog has gone.</param>
    public void Show(AppRequest request, Action<IReadOnlyList<string>> send, Action cancel)
    {
        m_heading.Content = request.Title == "" ? "Send this to your friends?" : request.Title;
        m_message.Content = request.Message;
        var recipients = request.Recipients;
        m_recipients.Node.Active = recipients != null;
        m_friends.Active = recipients == null;
        m_recipients.Content = recipients?.Count == 1 ? "To one friend" : $"To {recipients?.Count} friends";
        m_send.Reacts = recipients != null;
        onSend = chosen =>
        {
            m_send.Reacts = false;
            m_send.Caption = "Sending...";
            send(recipients ?? chosen);
        };
        Open(() =>
        {
            Node.DestroyNow();
            cancel();
        });
    }

    public void Offer(IEnumerable<(string Id, string Name)> friends)
    {
        foreach (var (id, name) in friends)
        {
            var box = m_friendBox.Open(m_friends.GetBelow<ScrollView>()!.Content).Get<Toggle>()!;
            box.Label!.Content = name;
            box.Changed += _ => m_send.Reacts = offered.Exists(friend => friend.Box.On);
            offered.Add((id, box));
        }
    }

    /// <summary>The request has failed, or its answer was lost.</summary>
    public void OfferAgain()
    {
        m_send.Reacts = true;
        m_send.Caption = "Try again";
    }

    public void Send() => onSend?.Invoke([.. offered.Where(friend => friend.Box.On).Select(friend => friend.Id)]);
}
