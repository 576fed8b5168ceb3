namespace Tarsel.Core;

/// <summary>The kinds of popups that an event may have.</summary>
public enum EventPopupType { None, EarlyAccess, PreRegistered }
