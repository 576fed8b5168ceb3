namespace Client;

/// <summary>Where the player was when he did something.</summary>
public sealed record UIInteractionData(string uiName = "", string uiLocation = "", string eventLocation = "", string uiAction = "");
