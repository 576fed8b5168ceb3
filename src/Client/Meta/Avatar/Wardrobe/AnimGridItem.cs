namespace Client;

/// <summary>An animation in the list of the wardrobe.</summary>
public sealed record AnimGridItem(string Animation, int Sort) : GridItem(Animation, Icon: "", Rarity: "", Sort);
