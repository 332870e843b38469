namespace Engine;

/// <summary>This machine can't show the window; the message is for the person who started the program.</summary>
public sealed class NoWindowException(string message) : Exception(message);
