namespace Client;

/// <summary>Shapes of the small buttons of the menus.</summary>
public enum WidgetVarient { Version_1, Version_2, Version_3 }
