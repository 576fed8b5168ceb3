namespace Client;

/// <summary>Variants of the small buttons of the menus, each with its own background and shadow.</summary>
public enum WidgetVarient { Version_1, Version_2, Version_3 }
