namespace Client;

/// <summary>What the pet button does in a round.</summary>
public enum ActivePetPower { None, Shield, Kill, Speed }
