namespace Engine;

/// <summary>Makes its node and everything below it react only to fingers. The mouse reaches what lies behind.</summary>
public class LetsMouseThrough : Component;
