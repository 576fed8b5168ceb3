namespace Client;

/// <summary>Dresses a switch by its state.</summary>
public sealed class ToggleButtonSkinner : ButtonSkinner
{
    protected override ButtonData?[] LooksIn(UIData skin) =>
        [skin.PrimaryToggleButton, skin.SecondaryToggleButton, skin.ClickedToggleButton, skin.DisabledToggleButton];
}
