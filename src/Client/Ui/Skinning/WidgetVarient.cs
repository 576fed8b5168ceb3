namespace Client;

/// <summary>The shapes that small buttons of the menus come in.</summary>
public enum WidgetVarient { Version_1, Version_2, Version_3 }
