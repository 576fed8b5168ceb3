namespace QZ_MiniTasks.MissingLetter;

/// <summary>What an <see cref="MLLetter"/> is: a letter of the row, a gap in it, or a loose letter.</summary>
public enum MLLetterMode { eNormalMode, eMissingMode, eScrableMode }
