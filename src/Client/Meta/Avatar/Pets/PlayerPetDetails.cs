namespace Client;

/// <summary>A pet of the player: its name, and how many of its kind the player has.</summary>
public readonly record struct PlayerPetDetails(string id, CustomPetInfo? data, int quantity);
