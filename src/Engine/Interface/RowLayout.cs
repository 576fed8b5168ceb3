namespace Engine;

/// <summary>Places children from left to right.</summary>
public class RowLayout : LineLayout
{
    private protected override bool IsRow => true;
}
