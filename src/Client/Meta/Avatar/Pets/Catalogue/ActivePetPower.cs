namespace Client;

/// <summary>What the pet button does in a match.</summary>
public enum ActivePetPower { None, Shield, Kill, Speed }
