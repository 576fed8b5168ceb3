namespace Client;

/// <summary>Applies the skin to an option button, depending on its state.</summary>
public sealed class OptionButtonSkinner : ButtonSkinner
{
    protected override ButtonData?[] LooksIn(UIData skin) =>
        [skin.PrimaryOptionButton, skin.SecondaryOptionButton, skin.ClickedOptionButton, skin.DisabledOptionButton];
}
