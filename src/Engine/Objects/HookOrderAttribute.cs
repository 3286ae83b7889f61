namespace Quillfen.Engine;

/// <summary>Says when a component's started, fixed, frame and late hooks run among those of others: lower numbers first, 0 without it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HookOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
