namespace Client;

/// <summary>The tabs of the furniture shop. Their names are the categories of the props.</summary>
public enum CustomLobbyShopTab { Room, Essentials, Furniture, Prop }
