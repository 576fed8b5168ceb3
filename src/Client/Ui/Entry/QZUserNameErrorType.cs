namespace Client;

/// <summary>Reasons to refuse a name.</summary>
public enum QZUserNameErrorType { eNameEmpty, eLengthExecced, eInvalidCharacters }
