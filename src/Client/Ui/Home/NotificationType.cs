namespace Quorrels.UI.Screens;

/// <summary>What a badge on the home screen stands for.</summary>
public enum NotificationType { Hero, Rank, Shop }
