namespace Client;

/// <summary>The shelves of the wardrobe.</summary>
public enum CustomizationTab { None, Color, Hat, Pet, Skin, Game, Animation, Emotes }
