namespace Client;

/// <summary>States of a button for which a skin has different looks.</summary>
public enum ButtonState { Primary, Secondary, Clicked, Disabled }
