namespace Engine;

/// <summary>Its node and all below are seen, but only fingers touch them: the mouse reaches what lies behind.</summary>
public class LetsMouseThrough : Component;
