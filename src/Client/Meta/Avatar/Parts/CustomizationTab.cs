namespace Client;

/// <summary>The tabs of the wardrobe.</summary>
public enum CustomizationTab { None, Color, Hat, Pet, Skin, Game, Animation, Emotes }
