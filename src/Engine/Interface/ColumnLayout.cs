namespace Engine;

/// <summary>Places children from top to bottom.</summary>
public class ColumnLayout : LineLayout
{
    private protected override bool IsRow => false;
}
