namespace Client;

/// <summary>What <see cref="AdManager"/> depends on.</summary>
public sealed record AdManagerInitArgs(AdSettingsManager adSettingsManager, IAdAnalytics? adAnalytics, IADDisplayCheck? adDisplayCheck);
