namespace Client;

/// <summary>What the manager of clips works with.</summary>
public sealed record AdManagerInitArgs(AdSettingsManager adSettingsManager, IAdAnalytics? adAnalytics, IADDisplayCheck? adDisplayCheck);
