namespace Tarsel.Core;

/// <summary>How a row of a checklist looks.</summary>
public enum ItemDisplayType { Flat, Button }
