namespace Client;

/// <summary>The species of a pet.</summary>
public enum PetType { None, Dog, Cat, Bird, Dragon, All }
