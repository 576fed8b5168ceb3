namespace Engine;

/// <summary>With keys and mouse its node is neither seen nor touched, but lives on: a stick still hears its keys.</summary>
public class OnlyTouch : Component;
