namespace Client;

/// <summary>How watching a clip ended.</summary>
public enum AdStatus { NONE, SUCCESS, FAILED, SKIPPED }
