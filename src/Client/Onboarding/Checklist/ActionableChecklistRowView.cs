namespace Client;

/// <summary>A row of conditions that can be tapped. They may be wider than those that only inform.</summary>
public sealed class ActionableChecklistRowView : StaticChecklistRowView
{
    protected override float MaxCellWidth => 620;
}
