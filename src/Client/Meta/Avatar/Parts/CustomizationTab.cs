namespace Client;

/// <summary>The shelves of the wardrobe.</summary>
public enum CustomizationTab { Color = 1, Hat, Pet, Skin }
