namespace Client;

/// <summary>The shelves of the furniture van; their names are the categories of the props.</summary>
public enum CustomLobbyShopTab { Room, Essentials, Furniture, Prop }
