namespace Client;

/// <summary>Dresses a choice by its state.</summary>
public sealed class OptionButtonSkinner : ButtonSkinner
{
    protected override ButtonData?[] LooksIn(UIData skin) =>
        [skin.PrimaryOptionButton, skin.SecondaryOptionButton, skin.ClickedOptionButton, skin.DisabledOptionButton];
}
