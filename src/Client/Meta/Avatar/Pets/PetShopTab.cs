namespace Client;

/// <summary>The pages of the pet shop.</summary>
public enum PetShopTab { ePod, ePet, eDex }
