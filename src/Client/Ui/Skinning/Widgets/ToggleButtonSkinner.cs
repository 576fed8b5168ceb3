namespace Client;

/// <summary>Applies the skin to a toggle button, depending on its state.</summary>
public sealed class ToggleButtonSkinner : ButtonSkinner
{
    protected override ButtonData?[] LooksIn(UIData skin) =>
        [skin.PrimaryToggleButton, skin.SecondaryToggleButton, skin.ClickedToggleButton, skin.DisabledToggleButton];
}
