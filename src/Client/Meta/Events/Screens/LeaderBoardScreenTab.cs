namespace QZ_UIScreens;

/// <summary>The two boards of everybody.</summary>
public enum LeaderBoardScreenTab { AllTime, Weekly }
