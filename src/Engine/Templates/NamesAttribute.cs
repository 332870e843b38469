namespace Engine;

public enum ContentKind { Picture, Sound, Cue }

/// <summary>Says that a text member names something of the content, so that templates are told when there is no such thing.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NamesAttribute(ContentKind kind) : Attribute
{
    public ContentKind Kind => kind;
}
