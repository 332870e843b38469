using common;
using Engine;

namespace rummy.controllers;

/// <summary>The quick chat at the table.</summary>
[Element]
public sealed class ChatController : Component
{
    /// <summary>Null while no table is on screen.</summary>
    public static ChatController? Instance => Singles.Find<ChatController>();

    /// <param name="id">"T" and the number of a preset text.</param>
    /// <returns>Null if there is no such text.</returns>
    public static string? GetText(string id) => NotBuilt.YetReturns<string?>(null);

    public void OpenChatMenu() => NotBuilt.Yet();

    public void EnableChatControls() => NotBuilt.Yet();

    public void CloseAndHideChat() => NotBuilt.Yet();

    public void DisableChat() => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
