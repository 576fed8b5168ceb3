namespace Quorrels.UI.Screens;

/// <summary>What a badge on the home screen tells about.</summary>
public enum NotificationType { Hero, Rank, Shop }
