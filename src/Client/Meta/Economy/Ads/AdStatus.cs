namespace Client;

/// <summary>How an ad ended.</summary>
public enum AdStatus { NONE, SUCCESS, FAILED, SKIPPED }
