namespace Quillfen.Tallyvale;

public partial class AppleItem
{
    public enum State { Growing, OnTree, Falling, GoToPacker, GoToBasket, None }
}
