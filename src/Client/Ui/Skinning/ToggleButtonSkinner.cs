namespace Client;

/// <summary>Dresses a switch by its state.</summary>
public sealed class ToggleButtonSkinner : ButtonSkinner
{
    protected override string Kind => "ToggleButton";
}
