namespace Client;

/// <summary>The player's pets of one kind: their name and number. Newly hatched pets are reported without a name.</summary>
public readonly record struct PlayerPetDetails(string id, CustomPetInfo? data, int quantity);
