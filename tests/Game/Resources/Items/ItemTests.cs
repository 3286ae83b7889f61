using System.Numerics;
using static Quillfen.Tallyvale.ItemBase;

namespace Quillfen.Tallyvale.Tests;

public sealed class ItemTests : IDisposable
{
    readonly CounterGame scene = new();

    public void Dispose() => scene.Dispose();

    [Fact]
    public void Every_resource_has_its_icons_and_every_size_in_every_look()
    {
        for (var model = Model.Coin; model < Model.MaxModel; model++)
            for (var column = 0; column < 5; column++)
            {
                ModelBank.GetModel(model).CreateIcon(column).SetParent(scene.Ground);
                foreach (var type in Enum.GetValues<ModelType>())
                    Assert.Equal(model, scene.Item(model, column, type).GetModelName());
            }

        foreach (var sprite in scene.Ground.GetAllBelow<Sprite>(includeInactive: true))
            if (sprite.Picture is { } picture)
                Assert.NotNull(scene.Game.World.Resources.Picture(picture));
    }

    [Theory]
    [InlineData(0, ModelType.Positiv, 1, "Item1/Item1")]
    [InlineData(1, ModelType.Trace, 10, "Item10/Trace")]
    [InlineData(2, ModelType.Zero, 0, "Item100/ItemZero100")]
    [InlineData(3, ModelType.Negativ, -1000, "Item1000/ItemNeg1000")]
    [InlineData(4, ModelType.Trace, 10_000, "Item100/Trace")]
    [InlineData(6, ModelType.Positiv, 1_000_000, "Item10000/Item10000")]
    public void Worth_and_picture_follow_column_and_look(int column, ModelType type, float worth, string picture)
    {
        var coin = scene.Item(Model.Coin, column, type);

        Assert.Equal((worth, $"TypeModel/Coin/Items/{picture}"), (coin.m_Value, coin.Owner.GetBelow<Sprite>()!.Picture));
    }

    [Theory]
    [InlineData(Model.Apple)]
    [InlineData(Model.Gold)]
    public void Taps_pass_by_an_item_as_long_as_its_physics_is_off(Model model)
    {
        var item = scene.Item(model);
        var place = item.GetPos().AsVector2();

        item.ActivatePhysic(false);
        Assert.Null(scene.Game.World.Physics.Hit(place));
        item.ActivatePhysic(true);
        Assert.Same(item.Owner, scene.Game.World.Physics.Hit(place)?.Owner.Parent);
    }

    [Theory]
    [InlineData(Model.Stone, 2)]
    [InlineData(Model.Candy, 7)]
    public void Stones_and_candies_come_in_several_shapes_and_tints(Model model, int shapes)
    {
        var sprites = Enumerable.Range(0, 60).Select(_ => scene.Item(model).Owner.GetBelow<Sprite>()!).ToList();

        Assert.Equal(shapes, sprites.DistinctBy(static sprite => sprite.Picture).Count());
        Assert.All(sprites, sprite => Assert.NotNull(scene.Game.World.Resources.Picture(sprite.Picture!)));
        Assert.All(sprites, static sprite => Assert.InRange(sprite.Colour.R + sprite.Colour.G + sprite.Colour.B, 2.6f, 2.8f));
    }

    [Fact]
    public void A_zero_takes_the_place_and_size_of_its_original_under_any_parent()
    {
        scene.Ground.LocalScale = new(-2, 2, 1);
        var ten = scene.Item(Model.Fish, column: 1, x: 3);

        var zero = ten.CopyToZero(ModelBank.GetModel(Model.Fish));

        Assert.Equal((0, 1, ten.GetPos(), Vector3.One), (zero.m_Value, zero.m_Column, zero.GetPos(), zero.Owner.Scale));
        Assert.Equal(10, ten.m_Value);
    }

    [Fact]
    public void An_item_rests_until_it_is_thrown_between_its_least_speed_and_the_difference()
    {
        var coins = Enumerable.Range(0, 200).Select(_ => scene.Item(Model.Coin)).ToList();
        scene.Game.Run(0.1);
        Assert.Equal(default, coins[0].GetPos());

        coins.ForEach(static coin => coin.ThrowIt(new(-12, 2.7f), new(-10.8f, 3.3f)));
        var speeds = coins.ConvertAll(static coin => coin.m_Rigidbody!.Velocity);
        scene.Game.Run(0.5);

        Assert.InRange(speeds.Min(static speed => speed.X), -12, -11);
        Assert.InRange(speeds.Max(static speed => speed.X), 0, 1.2f);
        Assert.All(speeds, static speed => Assert.InRange(speed.Y, 0.6f, 2.7f));
        Assert.True(coins[0].GetPos().Y < -1);
    }

    [Fact]
    public void A_list_counts_by_sign_finds_by_squared_distance_and_drops_what_is_gone()
    {
        var tray = new ItemManager();
        tray.AddItem(scene.Item(Model.Fish, 2, x: -2));
        tray.AddItem(scene.Item(Model.Fish, 1, ModelType.Negativ, x: 2));
        tray.AddItem(scene.Item(Model.Fish, 1, ModelType.Zero, x: 0.5f));
        tray.AddItem(scene.Item(Model.Fish, x: 9));
        var zero = tray.GetItem(2);

        Assert.Equal((91, 1, 2, 1), (tray.CountValue(), tray.CountNbItemSigned(), tray.CountNbPositiveItem(), tray.CountNbNegativeItem()));
        Assert.Same(zero, tray.FindNearest(0, 0, 5));
        Assert.Same(tray.GetItem(0), tray.FindNearest(0, 0, 5, except: zero));
        Assert.Null(tray.FindNearest(0, 0, 4, except: zero));

        zero.Destroy(); // before its first frame
        scene.Game.Step();
        tray.RemoveDestroyedItems();
        Assert.Equal((3, 3), (tray.CountNbItem(), scene.Ground.Children.Count));
    }
}
