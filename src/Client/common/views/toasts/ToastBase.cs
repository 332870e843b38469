using System.Numerics;
using Engine;

namespace common;

/// <summary>A short message over everything. It has one text; a toast with a picture has that as its second child.</summary>
[Element]
public class ToastBase : Component
{
    /// <summary>From the middle of the screen. It leaves the cards in the middle of a table free.</summary>
    private const float UsualHeight = -291;

    /// <summary>Up there, whatever is wider than this would cover the opponent's name.</summary>
    private const float WidestBesideName = 1100;
    private const float HeightOfWidest = -219;

    private ToastManager? m_manager;
    private Group m_group = null!;
    private bool undergoneSetup, isClosing;

    public Text m_text = null!;

    public string Text => m_text.Content;

    protected override void OnCreated() => m_group = Node.GetOrAdd<Group>();

    /// <summary>As wide as a text of so many letters is on average.</summary>
    public void AutoSetup(string text, Vector2? position = null) => Setup(text, WidthOf(text), position);

    /// <param name="heigth">0 leaves it as it is.</param>
    public void Setup(string text, float width, Vector2? position = null, float heigth = 0)
    {
        Node.Size = new(width, heigth > 0 ? heigth : Node.Height);
        m_text.Content = text;
        Node.Position = position ?? GetPosition();
        Node.Scale = Vector2.Zero;
        undergoneSetup = true;
    }

    /// <param name="textWidth">0 measures the text.</param>
    /// <param name="textHeight">0 takes the toast's height.</param>
    public void AutoSetupWithImage(string text, string image, float textWidth = 0, float textHeight = 0, Vector2? position = null)
    {
        var picture = Node.Children[1].Get<Picture>()!;
        picture.Art = image;
        picture.SetNativeSize();
        var size = picture.Node.Size;
        var width = textWidth > 0 ? textWidth : WidthOf(text);
        var height = textHeight > 0 ? textHeight : Node.Height;
        Setup(text, Math.Max(width, size.X + ToastManager.ERROR_IMAGE_DEFAULT_MARGINS_WIDTH), position, height + size.Y);
        m_text.Node.SetTop(picture.Node.Y + size.Y);
    }

    public virtual void Show(ToastManager manager)
    {
        if (!Begin(manager))
            return;
        PlayOpenAnimation();
    }

    public virtual void ShowImmediately(ToastManager manager)
    {
        if (!Begin(manager))
            return;
        m_group.Opacity = 1;
        Node.Scale = Vector2.One;
        OnEnterAnimDone();
    }

    public virtual void PlayOpenAnimation()
    {
        m_group.Opacity = 0;
        Node.ScaleTo(1, ToastManager.OPEN_TIME, Ease.Back.Out);
        m_group.FadeTo(1, ToastManager.OPEN_TIME).Then(OnEnterAnimDone);
    }

    public virtual void OnEnterAnimDone() { }

    public virtual void Close()
    {
        if (isClosing)
            return;
        isClosing = true;
        PlayCloseAnimation();
    }

    public virtual void PlayCloseAnimation()
    {
        Node.CancelTweens();
        Node.ScaleTo(0, ToastManager.CLOSE_TIME, Ease.Back.In);
        m_group.FadeTo(0, ToastManager.CLOSE_TIME).Then(OnExitAnimDone);
    }

    public virtual void OnExitAnimDone() => m_manager?.OnToastClosed(this);

    public void UpdateToastAlpha(float value) => m_group.Opacity = value;

    /// <summary>From the middle of the screen.</summary>
    public virtual Vector2 GetPosition() => new(0, Node.Width > WidestBesideName ? HeightOfWidest : UsualHeight);

    private bool Begin(ToastManager manager)
    {
        if (!undergoneSetup)
        {
            LoggerController.Error("tried to show a toast without proper setup first");
            return false;
        }
        m_manager = manager;
        Node.Active = true;
        return true;
    }

    private static float WidthOf(string text) => ToastManager.DEFAULT_MARGINS_WIDTH + ToastManager.DEFAULT_CHAR_WIDTH * text.Length;
}
