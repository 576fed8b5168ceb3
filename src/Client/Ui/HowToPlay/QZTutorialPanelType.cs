namespace Client;

/// <summary>The two pages with the rules of the island mode.</summary>
public enum QZTutorialPanelType { eHumans, eDevil }
