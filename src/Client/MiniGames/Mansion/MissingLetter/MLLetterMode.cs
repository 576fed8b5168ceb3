namespace QZ_MiniTasks.MissingLetter;

/// <summary>A letter of the row, a gap in it, or a loose tile.</summary>
public enum MLLetterMode { eNormalMode, eMissingMode, eScrableMode }
