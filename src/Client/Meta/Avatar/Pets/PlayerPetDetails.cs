namespace Client;

/// <summary>A pet of the player: what it is called, and how many he has.</summary>
public readonly record struct PlayerPetDetails(string id, CustomPetInfo? data, int quantity);
