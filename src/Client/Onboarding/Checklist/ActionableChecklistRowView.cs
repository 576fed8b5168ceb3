namespace Client;

/// <summary>A row of conditions that can be tapped, and are wider for that.</summary>
public sealed class ActionableChecklistRowView : StaticChecklistRowView
{
    protected override float MaxCellWidth => 620;
}
