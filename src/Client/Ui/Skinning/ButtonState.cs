namespace Client;

/// <summary>Which of its looks a button wears.</summary>
public enum ButtonState { Primary, Secondary, Clicked, Disabled }
