namespace Client;

/// <summary>The tabs of the pet shop: pods, the player's pets, and all pets.</summary>
public enum PetShopTab { ePod, ePet, eDex }
