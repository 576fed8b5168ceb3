namespace Client;

/// <summary>The two pages of the island's rules.</summary>
public enum QZTutorialPanelType { eHumans, eDevil }
