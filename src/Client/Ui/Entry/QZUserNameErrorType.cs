namespace Client;

/// <summary>What is wrong with a name.</summary>
public enum QZUserNameErrorType { eNameEmpty, eLengthExecced, eInvalidCharacters }
