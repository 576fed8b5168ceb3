namespace Client;

/// <summary>A movement of the figure among the things of the wardrobe.</summary>
public sealed record AnimGridItem(string Animation, int Sort) : GridItem(Animation, "", "", Sort);
