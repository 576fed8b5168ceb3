namespace Client;

/// <summary>Where in the UI the player did something, for analytics.</summary>
public sealed record UIInteractionData(string uiName = "", string uiLocation = "", string eventLocation = "", string uiAction = "");
