namespace Quillnet;

public enum EventType { Connected = 0, Data = 1, Disconnected = 2 }

/// <summary>What happened to a connection. <paramref name="data"/> is there for <see cref="EventType.Data"/> alone.</summary>
public readonly record struct Message(int connectionId, EventType eventType, byte[]? data = null);
