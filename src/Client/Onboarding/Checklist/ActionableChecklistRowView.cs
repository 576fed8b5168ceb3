namespace Client;

/// <summary>A chain of padlocks that can be pressed, and have room for it.</summary>
public sealed class ActionableChecklistRowView : StaticChecklistRowView
{
    protected override float Widest => 620;
}
