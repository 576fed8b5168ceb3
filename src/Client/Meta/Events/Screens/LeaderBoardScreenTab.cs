namespace QZ_UIScreens;

/// <summary>The two global leaderboards.</summary>
public enum LeaderBoardScreenTab { AllTime, Weekly }
